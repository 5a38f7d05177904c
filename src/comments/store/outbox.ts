import {
  catchError,
  concat,
  defer,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  tap,
} from 'rxjs'
import type { Callout, ChatMessage } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS } from '~/comments/names'
import { getFailureMessage, isFinal } from '~/core-utilities/failures'
import { idPath } from '~/core-utilities/id-path'
import { buildQueueIdGenerator } from '~/core-utilities/queue-id'
import { API_BASE } from '~/core-utilities/rest-access'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { on, reduceCases } from '~/state/case-reducer'
import { SyncStatus } from '~/state/enums'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { loadStoredState } from '~/state/persistence'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { SYNC_MODEL_PATH } from '~/state/requests/sync-paths'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { expoBackoff, rethrow } from '~/state/syncing/back-off'
import { getOutbox } from './selectors'

/** A message that the server has neither taken nor refused yet. */
export interface OutgoingMessage {
  requestId: string
  /** Nobody else's token may send it. */
  userId: string | null
  type: 'TEXT'
  channel: string
  message: string
  callouts: Callout[]
  date: number
}

export interface OutboxState {
  /** In the order in which they were written. */
  messages: OutgoingMessage[]
  /** What the server did not want: its writer gets it back. */
  refused: OutgoingMessage[]
}

type Submission = Pick<OutgoingMessage, 'channel' | 'message' | 'callouts'>

const { prefix: PREFIX } = getOutbox

const postMessage = makeActionCreator<OutgoingMessage>(PREFIX, 'POST_TEXT_MESSAGE')

/** Tells the server a message that is sent again from another one with the same words. */
const queueIdGenerator = buildQueueIdGenerator(PREFIX)

export const postTextMessage = Object.assign(
  (submission: Submission) =>
    postMessage({
      ...submission,
      requestId: queueIdGenerator(),
      userId: getSignedInUserId(),
      type: 'TEXT',
      date: Date.now(),
    }),
  { TYPE: postMessage.TYPE },
)

export const messageStored = makeActionCreator<{ sent: OutgoingMessage; model: ChatMessage }>(
  PREFIX,
  'MESSAGE_STORED',
)
const messageRefused = makeActionCreator<{ sent: OutgoingMessage; err: unknown }>(
  PREFIX,
  'MESSAGE_REFUSED',
)
/** The text is back in the hands of its writer. */
export const refusalTaken = makeActionCreator<OutgoingMessage>(PREFIX, 'REFUSAL_TAKEN')

/** What others wrote on this device is none of the member's business. */
export const getOwn = (messages: OutgoingMessage[]) => {
  const userId = getSignedInUserId()
  return messages.filter((message) => userId && message.userId === userId)
}

const initialState: OutboxState = { messages: [], refused: [] }

const without = (messages: OutgoingMessage[], { requestId }: OutgoingMessage) =>
  messages.filter((message) => message.requestId !== requestId)

const reduce = reduceCases<OutboxState>([
  on(postMessage, (state, message) => ({ ...state, messages: [...state.messages, message] })),
  on(messageStored, (state, { sent }) => ({
    ...state,
    messages: without(state.messages, sent),
  })),
  on(messageRefused, ({ messages, refused }, { sent }) => ({
    messages: without(messages, sent),
    refused: [...refused, sent],
  })),
  on(refusalTaken, (state, taken) => ({ ...state, refused: without(state.refused, taken) })),
  on(loadStoredState, (state, stored) => {
    const { messages = [], refused = [] } =
      (stored as { chat?: { outbox?: Partial<OutboxState> } }).chat?.outbox ?? {}
    return {
      messages: [...messages, ...state.messages],
      refused: [...refused, ...state.refused],
    }
  }),
])

export const outbox = (state = initialState, action: ReduxAction) => reduce(state, action)

const factory = new AjaxFactory<OutgoingMessage>({
  crossDomain: BASE_REDUX_LIST_OPTIONS.crossDomain,
  getToken: BASE_REDUX_LIST_OPTIONS.getToken,
  method: 'POST',
  url: ({ channel }) =>
    `${API_BASE}/${CHAT_CHANNELS}/${idPath(channel)}/messages/${SYNC_MODEL_PATH}`,
  useBody: true,
  serializeBody: ({ userId, ...message }) =>
    JSON.stringify({ ...message, syncStatus: SyncStatus.IN_PROGRESS }),
})

/** Sends until the server has decided. */
const send = (message: OutgoingMessage, store: EpicStore): Observable<ReduxAction> => {
  const isOwn = () => message.userId === getSignedInUserId()
  return defer(() =>
    isOwn()
      ? factory
          .sendRequest(message, store.getState())
          .pipe(
            map(({ response }) => messageStored({ sent: message, model: response as ChatMessage })),
          )
      : EMPTY,
  ).pipe(
    catchError(
      expoBackoff<ReduxAction, never>(
        logger,
        'A message could not be sent',
        rethrow,
        (err) => !isFinal(err) && isOwn(),
      ),
    ),
    catchError((err) => (isOwn() ? of(messageRefused({ sent: message, err })) : EMPTY)),
  )
}

/** Those of a channel one after another: what was written offline keeps its order. */
const sendMessages: Epic = (action$, store) => {
  /** The store may hear of an outcome a moment later. */
  const decided = new Set<string>()
  const busy = new Set<string>()
  const getWaiting = () =>
    getOwn(getOutbox(store.getState()).messages).filter(({ requestId }) => !decided.has(requestId))
  const sendNext = (channel: string): Observable<ReduxAction> =>
    defer(() => {
      const next = getWaiting().find((message) => message.channel === channel)
      if (!next) {
        busy.delete(channel)
        return EMPTY
      }
      const outcome$ = send(next, store).pipe(tap(() => decided.add(next.requestId)))
      return concat(outcome$, sendNext(channel))
    })
  return action$.pipe(
    ofType(postMessage, loadStoredState, pingServerSuccess),
    mergeMap(() => {
      const idle = getWaiting().flatMap(({ channel }) => {
        if (busy.has(channel)) return []
        busy.add(channel)
        return [channel]
      })
      return merge(...idle.map(sendNext))
    }),
    catchError(epicErrorHandler(logger, 'sendMessages')),
  )
}

const tellRefusal = injectEpic(['$toast'], (action$, _store, services) =>
  action$.pipe(
    ofType(messageRefused),
    tap(({ payload }) => {
      logger.error({ err: payload.err }, 'The server refused a message')
      services.$toast.showI18nMessage({
        messageId: getFailureMessage(payload.err),
        type: TOAST_TYPES.error,
      })
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'tellRefusal')),
  ),
)

export const outboxEpics = [sendMessages, tellRefusal]
