import { distinctUntilChanged, map } from 'rxjs'
import { injectable } from '~/platform/services'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import type { UnsentSource, UnsentWork } from './unsent-work'

/**
 * The work in one part of the state with what a former page has left there: whatever was on its way went
 * with that page.
 */
export function takeUpWork<Work extends object>(
  work: Readonly<Record<string, Work>>,
  stored: object,
  [feature, part]: readonly [feature: string, part: string],
  atRest: Partial<Work>,
) {
  const parts = Reflect.get(stored, feature) as Record<string, typeof work> | undefined
  const left = Object.entries(parts?.[part] ?? {})
  return { ...Object.fromEntries(left.map(([id, it]) => [id, { ...it, ...atRest }])), ...work }
}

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
