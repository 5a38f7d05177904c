import { EMPTY, filter, map, type Observable } from 'rxjs'
import type { ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/enums'

export type Signal = (action$: Observable<ReduxAction>) => Observable<unknown>

interface Machine<Slice> {
  isOnline$?: Signal
  getSlice(): Slice
}

/** The slice each time the server answers and finds it waiting for a network. */
export const whenServerIsBack = <Slice extends { init: boolean; mode: ViewMode }>(
  action$: Observable<ReduxAction>,
  { isOnline$, getSlice }: Machine<Slice>,
) =>
  (isOnline$?.(action$) ?? EMPTY).pipe(
    map(getSlice),
    filter(({ init, mode }) => init && mode === ViewMode.ENONET),
  )
