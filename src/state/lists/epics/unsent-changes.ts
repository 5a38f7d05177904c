import { catchError, mergeMap } from 'rxjs'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { ReduxAction } from '~/state/action'
import type { Epic, EpicStore } from '~/state/epics/epic'
import type { ReduxObservableActionMeta } from '~/state/lists/list-actions'
import { onlyUnsent } from '~/state/lists/unsent-items'
import type { ListMachine, ListSlice } from './list-machine'

interface Kept {
  slice: ListSlice
  /** Whose changes they are: nobody else's token may send them. */
  owner: string | null
}

const hasUpdates = ({ updates = {} }: ListSlice) => Object.keys(updates).length > 0

/**
 * A slice forgets its items when its screen is left, or moves on to another parent. What was changed
 * on the device and has not reached the server is kept here: it is still sent, and it is back in the
 * list when the member returns before that.
 */
export function buildUnsentChanges({
  actions,
  options,
  reducers,
  logger,
  getMeta,
  getSlice,
}: ListMachine) {
  const left = new Map<unknown, Kept>()
  let latest: Kept = { slice: reducers.initialState, owner: null }

  const isSameList = (a: ListSlice, b: ListSlice) =>
    options.hasParentId ? a.parentId === b.parentId : a.init === b.init

  /** The slice on screen lacks these items, and takes no notice of their outcomes. */
  const settle = (action: ReduxAction) => {
    const parentId = (action.meta as ReduxObservableActionMeta | undefined)?.parentId
    const kept = left.get(parentId)
    if (!kept || action.type !== actions.updateSyncStatus.TYPE) return
    const slice = reducers.reducer(kept.slice, action)
    if (hasUpdates(slice)) left.set(parentId, { ...kept, slice })
    else left.delete(parentId)
  }

  const follow = (slice: ListSlice): ReduxAction[] => {
    const before = latest
    if (slice === before.slice) return []
    latest = { slice, owner: getSignedInUserId() }
    if (isSameList(slice, before.slice)) return []
    // What a list held before its start, as from the last run, is still in it.
    if (before.slice.init && hasUpdates(before.slice))
      left.set(before.slice.parentId, { ...before, slice: onlyUnsent(before.slice) })
    const { init, parentId } = slice
    const kept = left.get(parentId)
    if (!init || !kept || kept.owner !== latest.owner) return []
    left.delete(parentId)
    const list = { ...slice.list, ...kept.slice.list }
    const updates = { ...slice.updates, ...kept.slice.updates }
    return [actions.hydrateList({ ...slice, list, updates }, getMeta(parentId))]
  }

  const keepUnsentChanges: Epic = (action$, store) =>
    action$.pipe(
      mergeMap((action) => {
        settle(action)
        return follow(getSlice(store))
      }),
      catchError(epicErrorHandler(logger, 'keepUnsentChanges')),
    )

  return {
    keepUnsentChanges,
    /** The slice on screen and those that were left, as far as they are the member's own. */
    getSlices: (store: EpicStore) => {
      const userId = getSignedInUserId()
      const own = [...left.values()].filter(({ owner }) => owner === userId)
      return [getSlice(store), ...own.map(({ slice }) => slice)]
    },
  }
}
