import { EMPTY, filter, map, type Observable } from 'rxjs'
import { isFinal } from '~/core-utilities/failures'
import type { ReduxAction } from '~/state/action'
import { isErrorViewMode, type ViewMode } from '~/state/enums'

export type Signal = (action$: Observable<ReduxAction>) => Observable<unknown>

interface Machine<Slice> {
  isOnline$?: Signal
  getSlice(): Slice
}

/** The slice each time the server answers, if nobody has decided against what it failed to load. */
export const whenServerIsBack = <Slice extends { init: boolean; mode: ViewMode; err: unknown }>(
  action$: Observable<ReduxAction>,
  { isOnline$, getSlice }: Machine<Slice>,
) =>
  (isOnline$?.(action$) ?? EMPTY).pipe(
    map(getSlice),
    filter(({ init, mode, err }) => init && isErrorViewMode(mode) && !isFinal(err)),
  )
