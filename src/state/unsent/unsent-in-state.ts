import { distinctUntilChanged, map } from 'rxjs'
import { injectable } from '~/platform/services'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import type { UnsentSource, UnsentWork } from './unsent-work'

/** The work in one part of the stored state; without `send` it is sent by itself. */
export const unsentInState = <Part>(
  getPart: (state: RootState) => Part,
  describe: (part: Part) => readonly UnsentWork[],
  send?: (part: Part, store: StoreService) => unknown,
) =>
  injectable(
    ['$ngRedux'],
    (store): UnsentSource => ({
      work$: store.state$.pipe(map(getPart), distinctUntilChanged(), map(describe)),
      findIn: (state) => describe(getPart(state)),
      send: () => send?.(getPart(store.getState()), store),
    }),
  )
