/*
 * Keeps the state of the open chat and runs the epics that fill it. Showing the modal starts two
 * watchers, one for the channel and one for the permissions of its org; both end when the modal is
 * hidden or shown anew. Whether a channel comes from the server, the device, the synced list or a
 * change of subscription, it travels as getChannelSuccess: the reducer takes it if its id is the
 * awaited one, keepChannel stores it, and the permissions watcher reads the org from it. The
 * subscription request has its own part of the state and its own reducer, which chatModal joins
 * with the rest.
 */
import {
  catchError,
  concat,
  connect,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  ignoreElements,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  retry,
  switchMap,
  take,
  takeUntil,
  throwError,
  timer,
} from 'rxjs'
import type { ChatChannel } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS, CONVERSATION_COLLECTION } from '~/comments/names'
import { hasNoAnswer, judgeFailure } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { idPath } from '~/core-utilities/id-path'
import { isRecord } from '~/core-utilities/is-record'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import type { HttpResponse } from '~/platform/http-client'
import type { Services } from '~/platform/services'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { type EpicStore, injectEpic } from '~/state/epics/epic'
import { buildModalActions } from '~/state/modals/modal-state'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { ReduxRequest } from '~/state/requests/redux-request'
import { getSuccessOnlyResponseStatus } from '~/state/requests/response-status'
import { untilSilence } from '~/state/requests/until-silence'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { askAgain } from '~/state/syncing/ask-again'
import { describeFailure } from '~/state/syncing/back-off'
import { ViewMode } from '~/state/view-mode'
import { userSubscriptionsList } from './channel-lists'
import { type ChatModalState, initialState, type ShownChat } from './chat-modal-state'
import { chatStorage } from './chat-storage'
import { linkFactory } from './link-chat'
import { getChatModal, getChatModalSubscriptionRequest } from './selectors'

/**
 * Also begins the keys of the chats kept on the device, so with another value the copies already
 * there would no longer be found.
 */
const { prefix: PREFIX } = getChatModal

const channelUrl = (id: string) => `${API_BASE}/${CHAT_CHANNELS}/${idPath(id)}`

const readFactory = new AjaxFactory<string>({ ...API_ACCESS, method: 'GET', url: channelUrl })

interface Subscription {
  /** Of the channel. */
  parentId: string
  subscribe: boolean
}

export const subscriptionRequest = new ReduxRequest<Subscription>({
  prefix: `${PREFIX}/updateSubscription`,
  getState: getChatModalSubscriptionRequest,
  requestFactory: new AjaxFactory<Subscription>({
    ...API_ACCESS,
    // Both ways share one address: `{ parentId: 'c1', subscribe: false }` becomes a DELETE on the
    // subscription of c1, and with true it is a PUT.
    method: ({ subscribe }) => (subscribe ? 'PUT' : 'DELETE'),
    url: ({ parentId }) => `${channelUrl(parentId)}/subscription`,
  }),
  // The payload is the request itself, which is why getUpdatedChannel can read the channel's id
  // from `payload.request.parentId`.
  buildRequest: (_state, payload) => payload,
  getResponseStatus: getSuccessOnlyResponseStatus,
  autoReset: 750,
  logger,
})

/**
 * The payload of getChannelError is what describeFailure returns, so the reducer takes over `err`
 * and `mode` without judging the failure itself.
 */
export const actions = {
  ...buildModalActions<Partial<ShownChat>>(PREFIX),
  getChannelSuccess: makeActionCreator<{ channel: ChatChannel }>(PREFIX, 'GET_CHANNEL_SUCCESS'),
  getChannelError: makeActionCreator<ReturnType<typeof describeFailure>>(
    PREFIX,
    'GET_CHANNEL_ERROR',
  ),
  getAppPermissionsSuccess: makeActionCreator<{ permissions: { videoChat?: boolean } | null }>(
    PREFIX,
    'GET_APP_PERMISSIONS_SUCCESS',
  ),
  getAppPermissionsError: makeActionCreator<{ err: unknown }>(PREFIX, 'GET_APP_PERMISSIONS_ERROR'),
  updateSubscription: subscriptionRequest.actions,
}

/**
 * A chat opened by its record is expected under the record's id: `{ target: { id: 't1' } }`
 * without a parentId awaits 't1'. With neither, the result is undefined and no channel is let in.
 */
const getAwaitedId = ({ parentId, target }: Partial<ShownChat>) => parentId ?? target?.id

/**
 * Showing and hiding both carry `updateSubscription` over, since that request runs on whichever
 * chat is open. getChannelSuccess also clears an earlier error and settles parentId, so a chat
 * that was opened by its record has one from then on. getChannelError leaves a channel that is
 * already there in place, so a failed refresh does not empty the modal.
 */
const reduce = reduceCases<ChatModalState>([
  // Another chat takes the place of the one that is open, with nothing left of it.
  on(actions.showModal, ({ updateSubscription }, shown) => ({
    ...initialState,
    updateSubscription,
    ...shown,
    isShowingModal: true,
  })),
  on(actions.hideModal, ({ updateSubscription }) => ({ ...initialState, updateSubscription })),
  on(actions.getChannelSuccess, (state, { channel }) =>
    channel.id === getAwaitedId(state)
      ? { ...state, err: null, mode: ViewMode.SUCCESS, parentId: channel.id, channel }
      : state,
  ),
  on(actions.getChannelError, (state, { err, mode }) => ({ ...state, err, mode })),
  on(actions.getAppPermissionsSuccess, (state, { permissions }) => ({
    ...state,
    permissionsErr: null,
    permissionsMode: ViewMode.SUCCESS,
    allowVideoChat: Boolean(permissions?.videoChat),
  })),
  on(actions.getAppPermissionsError, (state, { err }) => ({
    ...state,
    permissionsErr: err,
    permissionsMode: ViewMode.EOTHER,
    allowVideoChat: null,
  })),
])

/**
 * Both reducers see the action, and the request's part is laid over what the modal's cases return.
 * The comparison avoids a needless copy: when that part has not changed, `next` goes out as it is
 * and keeps its identity for whoever compares states.
 */
export const chatModal = (state = initialState, action: ReduxAction): ChatModalState => {
  const updateSubscription = subscriptionRequest.reducers.reducer(state.updateSubscription, action)
  const next = reduce(state, action)
  return updateSubscription === next.updateSubscription ? next : { ...next, updateSubscription }
}

/** In ms: most failures of the server are over by then. */
const SECOND_TRY = 1000

/** Without an answer, the device shows at once what it has. */
const tryTwice = retry<HttpResponse>({
  count: 1,
  // Throwing from `delay` ends the retry and hands the error to the catchError in persist. A
  // passing failure that came with an answer waits 1000 ms for its one further try; a lasting one,
  // or one without an answer, goes on at once.
  delay: (err) =>
    judgeFailure(err) === 'passing' && !hasNoAnswer(err)
      ? timer(SECOND_TRY)
      : throwError(() => err),
})

const channelKey = (id: string) => `${PREFIX}/${id}`

const toChannel = ({ response }: HttpResponse) => response as ChatChannel

/** The channel at once, unless it is known, and after each change; only the first read may link it. */
function watchChannel(
  { parentId, channel, target }: Partial<ShownChat>,
  action$: Observable<ReduxAction>,
  store: EpicStore,
): Observable<ReduxAction> {
  const id = parentId ?? target?.id
  // With no id there is nothing to read or follow, and the modal stays as showModal left it.
  if (!id) return EMPTY
  // Deferred, so that a second try, or one after a ping, takes the state of that moment and not
  // the one from when the chat was opened.
  const read$ = defer(() => askAgain(() => readFactory.sendRequest(id, store.getState())))
  const readOrLink$ = read$.pipe(
    catchError((err) => {
      // Linking makes a chat where there is none, so it needs a 404 and a chat that was opened by
      // its record alone. `{ target: { id: 't1', collection: 'tasks' } }` qualifies; the same with
      // a parentId does not. Other errors go on to tryTwice.
      if (parentId || !target?.collection || getErrorStatus(err) !== 404) throw err
      return untilSilence(linkFactory.sendRequest(target, store.getState()))
    }),
  )
  /** Without the server, the chat opens as it was last seen on this device. */
  const kept$ = defer(() =>
    chatStorage.getItem<ChatChannel>(channelKey(id)).catch(() => null),
  ).pipe(
    filter((kept) => kept !== null),
    map((kept) => actions.getChannelSuccess({ channel: kept })),
  )
  /** Again each time the server answers, until it has given the channel. */
  const persist = (answer$: typeof read$): Observable<ReduxAction> =>
    answer$.pipe(
      tryTwice,
      map((answer) => actions.getChannelSuccess({ channel: toChannel(answer) })),
      catchError((err) =>
        merge(
          action$.pipe(
            ofType(pingServerSuccess),
            take(1),
            switchMap(() => persist(answer$)),
          ),
          of(actions.getChannelError(describeFailure(err))),
          judgeFailure(err) === 'passing' ? kept$ : EMPTY,
        ),
      ),
    )
  /** On a dead line it takes a while until a call fails. */
  const open$ = persist(readOrLink$).pipe(
    connect((answer$) =>
      merge(
        answer$,
        timer(SECOND_TRY).pipe(
          switchMap(() => kept$),
          takeUntil(answer$),
        ),
      ),
    ),
  )
  const change$ = buildInstanceSyncNotifier(CONVERSATION_COLLECTION)(id)
  /** What the list of chats gave may be old: a call has begun since, or is over. */
  const listed$ = action$.pipe(
    ofType(userSubscriptionsList.actions.syncListSuccess),
    map(({ payload }) => payload.list[id]),
    filter(isRecord<ChatChannel>),
    map((synced) => actions.getChannelSuccess({ channel: synced })),
  )
  // The synced list is followed from the start, but concat holds the change notices back until
  // open$ has ended, which takes a successful read. A channel that came with the payload is
  // dispatched again, because only getChannelSuccess sets the mode to SUCCESS, stores the channel
  // and gives the permissions watcher its org. A new change drops a read that is still under way.
  return merge(
    listed$,
    concat(
      isRecord(channel) ? of(actions.getChannelSuccess({ channel })) : open$,
      change$.pipe(switchMap(() => persist(read$))),
    ),
  )
}

/**
 * Nothing is asked before a channel is known. Reading the same channel again does not restart the
 * watch, as its org stays equal, while another org replaces it. The inner catchError turns a
 * failure into an action, so the outer stream lives on for the next org.
 */
const watchPermissions = (
  action$: Observable<ReduxAction>,
  service: Services['applicationPermissionsService'],
) =>
  action$.pipe(
    ofType(actions.getChannelSuccess),
    map(({ payload }) => payload.channel.org),
    distinctUntilChanged(),
    switchMap((org) =>
      service.watchPermissions(org).pipe(
        map((permissions) =>
          actions.getAppPermissionsSuccess({
            permissions: permissions as { videoChat?: boolean } | null,
          }),
        ),
        catchError((err) => of(actions.getAppPermissionsError({ err }))),
      ),
    ),
  )

/**
 * watchPermissions stands first in the merge, so that it already listens when watchChannel gives a
 * known channel at once. The takeUntil sits inside the switchMap: hiding the modal ends the two
 * watchers but not the epic, which has to hear the next showModal.
 */
const onShowModalGetOrLinkChannel = injectEpic(
  ['applicationPermissionsService'],
  (action$, store, services) =>
    action$.pipe(
      ofType(actions.showModal),
      switchMap(({ payload }) =>
        merge(
          watchPermissions(action$, services.applicationPermissionsService),
          watchChannel(payload, action$, store),
        ).pipe(takeUntil(action$.pipe(ofType(actions.hideModal)))),
      ),
      catchError(epicErrorHandler(logger, 'onShowModalGetOrLinkChannel')),
    ),
)

/** An answer for a channel that has been left says nothing about the open one. */
const getUpdatedChannel = injectEpic([], (action$, store) =>
  action$.pipe(
    ofType(subscriptionRequest.actions.requestSuccess),
    map(({ payload }) => ({
      id: payload.request.parentId,
      channel: payload.ajaxResponse.response as ChatChannel | null,
    })),
    filter(({ id }) => getChatModal(store.getState()).parentId === id),
    switchMap(({ id, channel }) =>
      channel?.id
        ? of(channel)
        : defer(() => readFactory.sendRequest(id, store.getState())).pipe(map(toChannel)),
    ),
    map((channel) => actions.getChannelSuccess({ channel })),
    catchError(epicErrorHandler(logger, 'getUpdatedChannel')),
  ),
)

/**
 * Failed writes are caught one by one, inside the mergeMap, so they cost a copy and not the epic.
 * What setItem gives is no action and must not reach the store, hence ignoreElements.
 */
const keepChannel = injectEpic([], (action$) =>
  action$.pipe(
    ofType(actions.getChannelSuccess),
    mergeMap(({ payload: { channel } }) =>
      chatStorage.setItem(channelKey(channel.id), channel).catch((err) => {
        logger.warn({ err }, 'A chat could not be kept on the device')
      }),
    ),
    ignoreElements(),
    catchError(epicErrorHandler(logger, 'keepChannel')),
  ),
)

/**
 * The subscription request brings epics of its own, which belong here just as its reducer belongs
 * in chatModal.
 */
export const channelModalEpics = [
  onShowModalGetOrLinkChannel,
  getUpdatedChannel,
  keepChannel,
  ...subscriptionRequest.epics.epics,
]
