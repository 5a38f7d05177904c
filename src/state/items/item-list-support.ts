/*
 * Keeps a list tied to the record whose id is its parent. Entering one of the views starts the
 * list if the record is already observed, and a later start of another record moves the list to
 * the new id. Leaving the views ends the list. The two epics share only the store and the action
 * stream.
 */
import {
  catchError,
  concat,
  EMPTY,
  filter,
  map,
  mergeMap,
  of,
  pairwise,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { onEnterView, onLeaveView } from '~/state/epics/view-changes'
import type { ReduxList } from '~/state/lists/redux-list'
import type { RootState } from '~/state/root-state'
import { replaceObserved } from '~/state/syncing/replace-observed'
import type { ReduxItem } from './redux-item'

export interface ReduxItemListSupportEpicsOptions<Item, FilterOptions = object> {
  actions: Pick<ReduxList<never, FilterOptions>['actions'], 'initList' | 'destroyList'>
  getState: (rootState: RootState) => { init: boolean; parentId?: string | null }
  /** The route states that show the list. */
  navStates: readonly string[]
  /** Its id is the parent of the list. */
  reduxItem: ReduxItem<Item>
  logger: Logger
}

/** Lets a list follow an observed record while its page is shown. */
export function buildReduxItemListSupportEpics<Item, FilterOptions = object>({
  actions: { initList, destroyList },
  getState,
  navStates,
  reduxItem,
  logger,
}: ReduxItemListSupportEpicsOptions<Item, FilterOptions>): Epic[] {
  const onEnterList: Epic = (action$, store) =>
    onEnterView(action$, navStates).pipe(
      switchMap(() => {
        const { init, id } = reduxItem.options.getState(store.getState())
        // Seeding with the id held on entry gives `pairwise` its first half. Entered with 'a', a
        // start of 'b' yields ['a', 'b']: the list of 'a' is ended and that of 'b' begun. Entered
        // with null, it yields [null, 'b'] and there is nothing to end.
        const follow$ = action$.pipe(
          ofType(reduxItem.actions.initItem),
          map(({ payload }): string | null => payload.id),
          startWith(id),
          pairwise(),
          mergeMap(([earlier, next]) =>
            replaceObserved({
              destroy: earlier ? destroyList(undefined, { parentId: earlier }) : null,
              init: next ? initList({ parentId: next }) : null,
            }),
          ),
          takeUntil(onLeaveView(action$, navStates)),
        )
        return concat(init && id ? of(initList({ parentId: id })) : EMPTY, follow$)
      }),
      catchError(epicErrorHandler(logger, 'onEnterList')),
    )

  // Takes the parent from the list's own slice and not from the record, which may have moved on; a
  // list that is not started gets no end.
  const onLeaveList: Epic = (action$, store) =>
    onLeaveView(action$, navStates).pipe(
      map(() => getState(store.getState())),
      filter(({ init }) => init),
      map(({ parentId }) => destroyList(undefined, { parentId })),
      catchError(epicErrorHandler(logger, 'onLeaveList')),
    )

  return [onEnterList, onLeaveList]
}
