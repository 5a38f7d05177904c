import { filter, map, switchMap } from 'rxjs'
import { NO_PAGE } from '~/platform/pages/page-presence'
import { ofType } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { Epic } from '~/state/epics/epic'
import { replaceObserved, SETTLE_TIME } from '~/state/syncing/replace-observed'
import type { ReduxObservableActionMeta } from './list-actions'
import type { ReduxObservableListOptions } from './list-options'
import type { ListStore } from './list-turns'
import { ReduxList } from './redux-list'

type WholeListOptions<Item> = Pick<
  ReduxObservableListOptions<Item>,
  'prefix' | 'getState' | 'listPath' | 'syncNotifier' | 'logger'
> &
  Pick<Partial<ReduxObservableListOptions<Item>>, 'cacheOptions'>

/** The server has fewer: nobody has told of some that are gone. */
const hasLeftovers = (list: object, total: number) => Object.keys(list).length > total

/**
 * A list that is of use only as a whole: each page is followed by the next until all are there. It
 * starts with what the last one who watched it left.
 */
export function buildWholeList<Item>({ cacheOptions, ...options }: WholeListOptions<Item>) {
  const reduxList = new ReduxList<Item>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...options,
    cacheOptions: cacheOptions && {
      ...cacheOptions,
      isWorthKeeping: ({ list, hasMore, total }) => !hasMore && !hasLeftovers(list, total),
    },
    hasParentId: true,
    pageSize: 500,
  })
  const { initList, destroyList, loadPage, loadPageSuccess, syncListSuccess } = reduxList.actions
  const loadAll: Epic = (action$) =>
    action$.pipe(
      ofType(loadPageSuccess, syncListSuccess),
      filter(({ payload }) => payload.hasMore),
      map(({ meta }) => loadPage({}, meta)),
    )
  const readAnew: Epic = (action$, store) =>
    action$.pipe(
      ofType(syncListSuccess),
      filter(({ payload }) => hasLeftovers(options.getState(store.getState()).list, payload.total)),
      switchMap(({ meta }) => {
        const { parentId } = meta as ReduxObservableActionMeta
        return replaceObserved({
          destroy: destroyList({}, { parentId }),
          // The device's copy has the same leftovers.
          init: initList({ parentId: parentId ?? undefined, kept: null }),
          delay: SETTLE_TIME,
        })
      }),
    )
  reduxList.epics.addEpics([loadAll, readAnew])
  const { turns } = reduxList
  let last: Parameters<typeof turns.hold>[0] | undefined
  const watch = (store: ListStore, parentId: string) => {
    const kept = last?.parentId === parentId ? last.kept : undefined
    last = { page: NO_PAGE, parentId, start: { parentId }, kept }
    return turns.hold(last, store)
  }
  return { reduxList, watch }
}
