import { catchError, concat, defer, EMPTY, map, merge, type Observable, of } from 'rxjs'
import { judgeFailure } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import type { HttpResponse } from '~/platform/http-client'
import type { ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import type { EpicStore } from '~/state/epics/epic'
import type { UpdateSyncStatusPayload } from '~/state/lists/list-actions'
import type { ListItemMarks } from '~/state/lists/list-state'
import type { SyncModelRequest } from '~/state/lists/request-factories'
import type { ListMachine, ListSlice } from './list-machine'

/** An empty answer says that the item is gone; a proxy's page in its place says nothing. */
const readModel = ({ response, responseHeaders }: HttpResponse) => {
  if (response === null && responseHeaders?.['content-type']?.startsWith('text/html'))
    throw Object.assign(new Error('The answer did not come from the server.'), { status: 0 })
  return response as ListItemMarks | null
}

type Answer = Pick<UpdateSyncStatusPayload<ListItemMarks>, 'id' | 'model' | 'err'>
type Report = (syncStatus: SyncStatus, answer?: Answer) => ReduxAction

/**
 * Sends what was changed on the device, one request for each item. An item is given up only when
 * the server has refused the item itself.
 */
export function buildSyncAttempts(
  { actions, options, logger, getMeta }: ListMachine,
  getSlices: (store: EpicStore) => ListSlice[],
) {
  const getToken = (store: EpicStore) => options.getToken?.(store.getState())
  const getPendingItem = (slice: ListSlice, id: string) => {
    const item = slice.updates?.[id]?.status === SyncStatus.PENDING ? slice.list[id] : undefined
    return item && options.mayBeSent?.(item, slice) === false ? undefined : item
  }

  /** The token that was no good: with that one, nothing is sent again. */
  let refused: { token: unknown } | null = null

  const attemptSync = (request: SyncModelRequest, store: EpicStore, report: Report) => {
    const token = getToken(store)
    return defer(() => options.syncModelFactory.sendRequest(request, store.getState())).pipe(
      map((answer) => {
        const model = readModel(answer)
        return report(SyncStatus.SUCCESS, { ...(model?.id && { id: model.id }), model })
      }),
      catchError((err) => {
        const status = getErrorStatus(err)
        const isPassing = judgeFailure(err) === 'passing' || options.isRecoverable(status)
        if (err?.type === 'abort' || isPassing) return of(report(SyncStatus.PENDING))
        if (status !== 401) logger.error({ err }, 'Unexpected error in attemptSync')
        // Without a status the call never went out, as for lack of a token.
        if (status !== 401 && status !== undefined)
          return of(report(SyncStatus.UNRECOVERABLE, { err }))
        refused = { token }
        return of(report(SyncStatus.PENDING))
      }),
    )
  }

  /** The first action goes out before the request, so that no other pass takes the same item. */
  const startSyncAttempt = (parentId: ListSlice['parentId'], itemId: string, store: EpicStore) =>
    defer(() => {
      const item = getSlices(store)
        .filter((slice) => slice.parentId === parentId)
        .map((slice) => getPendingItem(slice, itemId))
        .find(Boolean)
      if (!item) return EMPTY
      const meta = getMeta(parentId)
      const { id, requestId } = item
      const given = { id, requestId, syncTime: Date.now() }
      const report: Report = (syncStatus, answer) =>
        actions.updateSyncStatus({ ...given, ...answer, syncStatus }, meta)
      const request = { body: options.getSyncModelBody(item), ...meta }
      return concat(of(report(SyncStatus.IN_PROGRESS)), attemptSync(request, store, report))
    })

  return {
    getToken,
    /** Gives the token in hand a new chance. */
    forgetRefusal: () => {
      refused = null
    },
    /** One pass over all pending items, which go out side by side. */
    createSyncAttempts: (store: EpicStore): Observable<ReduxAction> =>
      defer(() => {
        if (refused && refused.token === getToken(store)) return EMPTY
        const attempts = getSlices(store).flatMap(({ parentId, updates = {} }) =>
          Object.keys(updates).map((id) => startSyncAttempt(parentId, id, store)),
        )
        return merge(...attempts)
      }),
  }
}
