import {
  catchError,
  concat,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  of,
  skip,
  startWith,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs'
import type { HttpResponse } from '~/platform/http-client'
import type { ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import type { Epic, EpicStore } from '~/state/epics/epic'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { getStatus } from '~/state/syncing/back-off'
import { epicErrorHandler } from '~/state/syncing/epic-guard'
import { throttleEnds } from '~/state/syncing/throttle-ends'
import type { UpdateSyncStatusPayload } from '../list-actions'
import type { ListItemMarks } from '../list-state'
import type { ListMachine, ListSlice } from './list-machine'
import { triggerSyncList } from './sync-list'

const isRefused = (err: unknown) =>
  getStatus(err) === 401 || (err as Error | undefined)?.message === AjaxFactory.NO_AUTH

/** Time-outs and "too many requests" say nothing against the record itself. */
const PASSING = [408, 429]

const getPendingItem = ({ list, updates = {} }: ListSlice, id: string) =>
  updates[id]?.status === SyncStatus.PENDING ? list[id] : undefined

/** An empty answer says that the item is gone; a proxy's page in its place says nothing. */
const readModel = ({ response, responseHeaders }: HttpResponse) => {
  if (response === null && responseHeaders?.['content-type']?.startsWith('text/html'))
    throw Object.assign(new Error('The answer did not come from the server.'), { status: 0 })
  return response as ListItemMarks | null
}

type Answer = Pick<UpdateSyncStatusPayload<ListItemMarks>, 'id' | 'model'>
type Report = (syncStatus: SyncStatus, answer?: Answer) => ReduxAction

/** Sends what was changed on the device, one request for each item, until the server has it. */
function buildSyncAttempts({ actions, options, logger, getMeta, getSlice }: ListMachine) {
  const getToken = (store: EpicStore) => options.getToken?.(store.getState())
  /** The token that the server refused last: with that one, no item is sent again. */
  let refused: { token: unknown } | null = null

  const attemptSync = (item: ListItemMarks, store: EpicStore, report: Report) => {
    const token = getToken(store)
    const request = {
      body: options.getSyncModelBody(item),
      ...getMeta(getSlice(store).parentId),
    }
    return defer(() => options.syncModelFactory.sendRequest(request, store.getState())).pipe(
      map((answer) => {
        const model = readModel(answer)
        return report(SyncStatus.SUCCESS, { id: model?.id ?? item.id, model })
      }),
      catchError((err) => {
        if (isRefused(err)) refused = { token }
        const status = getStatus(err)
        const mayPass =
          isRefused(err) ||
          err?.type === 'abort' ||
          PASSING.includes(status as number) ||
          options.isRecoverable(status)
        if (mayPass) return of(report(SyncStatus.PENDING))
        logger.error({ err }, 'Unexpected error in attemptSync')
        return of(report(SyncStatus.UNRECOVERABLE))
      }),
    )
  }

  /** The first action goes out before the request, so that no other pass takes the same item. */
  const startSyncAttempt = (id: string, store: EpicStore) =>
    defer(() => {
      const slice = getSlice(store)
      const item = getPendingItem(slice, id)
      if (!item) return EMPTY
      const meta = getMeta(slice.parentId)
      const given = { id: item.id, requestId: item.requestId, syncTime: Date.now() }
      const report: Report = (syncStatus, answer) =>
        actions.updateSyncStatus({ ...given, ...answer, syncStatus }, meta)
      return concat(of(report(SyncStatus.IN_PROGRESS)), attemptSync(item, store, report))
    })

  return {
    getToken,
    /** A new chance for the token in hand. */
    forgetRefusal: () => {
      refused = null
    },
    createSyncAttempts: (store: EpicStore): Observable<ReduxAction> =>
      defer(() => {
        if (refused && refused.token === getToken(store)) return EMPTY
        const ids = Object.keys(getSlice(store).updates ?? {})
        return merge(...ids.map((id) => startSyncAttempt(id, store)))
      }),
  }
}

/** The epics that bring local changes to the server. */
export function buildModelSyncEpics(machine: ListMachine) {
  const { actions, options, logger, getSlice } = machine
  const { isAppReady$, isOnline$, isOffline$ } = options
  const { createSyncAttempts, forgetRefusal, getToken } = buildSyncAttempts(machine)
  const triggers = new Set([
    ...(options.syncModelActionsTypes ?? []),
    actions.updateSyncStatus.TYPE,
  ])

  /** While the server can be reached, every change is a reason to look for pending items. */
  const syncModelUpdates: Epic = (action$, store) => {
    const change$ = merge(
      action$.pipe(filter(({ type }) => triggers.has(type))),
      action$.pipe(
        map(() => getToken(store)),
        distinctUntilChanged(),
        skip(1),
      ),
    )
    return (isOnline$?.(action$) ?? of(null)).pipe(
      tap(forgetRefusal),
      switchMap(() =>
        change$.pipe(
          startWith(null),
          throttleEnds(options.syncModelAttemptThrottle),
          takeUntil(isOffline$?.(action$) ?? NEVER),
        ),
      ),
      mergeMap(() => createSyncAttempts(store)),
      catchError(epicErrorHandler(logger, 'syncModelUpdates')),
    )
  }

  /** After a restart, pending items go out and the list is synced as soon as the app is ready. */
  const onAppReload: Epic = (action$, store) =>
    (isAppReady$?.(action$) ?? EMPTY).pipe(
      take(1),
      mergeMap(() =>
        merge(
          createSyncAttempts(store),
          getSlice(store).init ? triggerSyncList(machine, action$, store) : EMPTY,
        ),
      ),
      catchError(epicErrorHandler(logger, 'onAppReload')),
    )

  return isAppReady$ && !options.hasParentId ? [syncModelUpdates, onAppReload] : [syncModelUpdates]
}
