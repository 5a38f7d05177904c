import { distinctUntilChanged, map } from 'rxjs'
import { injectable } from '~/platform/services'
import type { RootState } from '~/state/root-state'
import type { UnsentSource, UnsentWork } from './unsent-work'

/** The work in one part of the stored state, which is sent by itself. */
export const unsentInState = <Part>(
  getPart: (state: RootState) => Part,
  describe: (part: Part) => readonly UnsentWork[],
) =>
  injectable(
    ['$ngRedux'],
    ({ state$ }): UnsentSource => ({
      work$: state$.pipe(map(getPart), distinctUntilChanged(), map(describe)),
      findIn: (state) => describe(getPart(state)),
    }),
  )
