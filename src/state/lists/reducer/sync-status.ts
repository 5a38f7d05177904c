import { SyncStatus } from '~/state/enums'
import { copyItems } from '~/state/lists/item-maps'
import type { UpdateSyncStatusPayload } from '~/state/lists/list-actions'
import type { ListSettings } from '~/state/lists/list-options'
import type {
  ListItem,
  ListItemMarks,
  ReduxObservableListState,
  Updates,
} from '~/state/lists/list-state'

const without = <Value>(record: Record<string, Value>, key: string): Record<string, Value> => {
  const rest = copyItems(record)
  delete rest[key]
  return rest
}

const isWaiting = (status?: SyncStatus) =>
  status === SyncStatus.PENDING || status === SyncStatus.IN_PROGRESS_W_PENDING

/** The key of an item that may still be held under its request id. */
function getListIdCanCreate(
  id: string | null | undefined,
  requestId: string | null | undefined,
  list: Record<string, ListItemMarks>,
) {
  const held = [id, requestId].find((key) => key && Object.hasOwn(list, key))
  if (held || !requestId) return held ?? undefined
  const created = Object.values(list).find((item) => item.requestId === requestId)
  return created?.id && Object.hasOwn(list, created.id) ? created.id : undefined
}

const getListIdNotCanCreate = (id?: string | null) => id ?? undefined

/** Sets the status of one entry; an item without local changes has none. */
export const updatesReducer = (updates: Updates, itemId: string, status: SyncStatus): Updates =>
  status === SyncStatus.NONE || status === SyncStatus.UNRECOVERABLE
    ? without(updates, itemId)
    : { ...updates, [itemId]: { ...updates[itemId], status } }

/**
 * What a success leaves of an item's entry. A change that was made during the attempt still has to
 * be sent, under the id that the server gave.
 */
export function updateSyncStatusUpdatesReducer(
  { updates = {} }: { updates?: Updates },
  { syncStatus, model }: Pick<UpdateSyncStatusPayload<ListItemMarks>, 'syncStatus' | 'model'>,
  itemId: string,
): { newStatus: SyncStatus; updates: Updates } {
  const entry = updates[itemId]
  const newStatus =
    syncStatus === SyncStatus.SUCCESS && isWaiting(entry?.status) ? SyncStatus.PENDING : syncStatus
  const others = without(updates, itemId)
  return {
    newStatus,
    updates:
      newStatus === SyncStatus.PENDING
        ? { ...others, [model?.id ?? itemId]: { ...entry, status: newStatus } }
        : others,
  }
}

/** Folds the outcomes of sending single items back into the list. */
export function buildSyncStatusReducer<Item, FilterOptions>({
  useSyncUpdates,
  canSyncCreate,
  syncModel,
}: ListSettings<Item, FilterOptions>) {
  type State = ReduxObservableListState<Item, FilterOptions>
  type Payload = UpdateSyncStatusPayload<Item>

  const getListId = useSyncUpdates && canSyncCreate ? getListIdCanCreate : getListIdNotCanCreate

  const settle = (state: State, payload: Payload, itemId: string): State => {
    const { newStatus, updates } = updateSyncStatusUpdatesReducer(state, payload, itemId)
    const { model } = payload
    if (!model) return { ...state, list: without(state.list, itemId), updates }
    const held = state.list[itemId] as ListItem<Item>
    const key = model.id ?? itemId
    const isChanged = newStatus === SyncStatus.PENDING
    // What was changed meanwhile is still to be sent.
    const merged = isChanged ? { ...model, ...held, id: key, ETag: model.ETag } : model
    const item = syncModel ? syncModel(held, payload) : merged
    const others = key === itemId ? state.list : without(state.list, itemId)
    return { ...state, list: { ...others, [key]: { ...item, syncStatus: newStatus } }, updates }
  }

  const updateSyncStatus = (state: State, payload: Payload): State => {
    const { id, requestId, syncStatus } = payload
    const { list, updates = {} } = state
    // The item that was sent, even when a sync has already brought the server's copy of it.
    const isDraft = requestId !== undefined && Object.hasOwn(list, requestId)
    const itemId = getListId(isDraft ? requestId : id, requestId, list)
    const held = itemId === undefined ? undefined : list[itemId]
    if (itemId === undefined || !held) {
      if (syncStatus !== SyncStatus.UNRECOVERABLE)
        console.warn('updateTimerSyncStatusReducer missing item')
      return state
    }
    if (syncStatus === SyncStatus.SUCCESS) return settle(state, payload, itemId)
    return {
      ...state,
      list:
        syncStatus === SyncStatus.UNRECOVERABLE
          ? without(list, itemId)
          : { ...list, [itemId]: { ...held, syncStatus } },
      updates: updatesReducer(updates, itemId, syncStatus),
    }
  }

  return { getListId, updateSyncStatus }
}
