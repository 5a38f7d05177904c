import {
  catchError,
  concat,
  concatMap,
  defer,
  EMPTY,
  filter,
  map,
  type Observable,
  of,
  tap,
} from 'rxjs'
import type { Callout, ChatMessage } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS, CHAT_OUTBOX_PREFIX } from '~/comments/names'
import { idPath } from '~/core-utilities/id-path'
import { API_BASE } from '~/core-utilities/rest-access'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { on, reduceCases } from '~/state/case-reducer'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { loadStoredState } from '~/state/persistence'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { expoBackoff, getStatus, isRecoverable } from '~/state/syncing/back-off'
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
  refused: OutgoingMessage | null
}

type Submission = Pick<OutgoingMessage, 'channel' | 'message' | 'callouts'>

const postMessage = makeActionCreator<OutgoingMessage>(CHAT_OUTBOX_PREFIX, 'POST_TEXT_MESSAGE')

let count = 0
/** Tells the server a message that is sent again from another one with the same words. */
const buildRequestId = () =>
  `${CHAT_OUTBOX_PREFIX}-${Date.now().toString(36)}${(++count).toString(36)}${Math.random().toString(36).slice(2, 10)}`

export const postTextMessage = Object.assign(
  (submission: Submission) =>
    postMessage({
      ...submission,
      requestId: buildRequestId(),
      userId: getSignedInUserId(),
      type: 'TEXT',
      date: Date.now(),
    }),
  { TYPE: postMessage.TYPE },
)

export const messageStored = makeActionCreator<{ sent: OutgoingMessage; model: ChatMessage }>(
  CHAT_OUTBOX_PREFIX,
  'MESSAGE_STORED',
)
export const messageRefused = makeActionCreator<{ sent: OutgoingMessage; err: unknown }>(
  CHAT_OUTBOX_PREFIX,
  'MESSAGE_REFUSED',
)
/** The text is back in the hands of its writer. */
export const refusalTaken = makeActionCreator(CHAT_OUTBOX_PREFIX, 'REFUSAL_TAKEN')

const initialState: OutboxState = { messages: [], refused: null }

const without = ({ messages }: OutboxState, { requestId }: OutgoingMessage) =>
  messages.filter((message) => message.requestId !== requestId)

const reduce = reduceCases<OutboxState>([
  on(postMessage, (state, message) => ({ ...state, messages: [...state.messages, message] })),
  on(messageStored, (state, { sent }) => ({ ...state, messages: without(state, sent) })),
  on(messageRefused, (state, { sent }) => ({ messages: without(state, sent), refused: sent })),
  on(refusalTaken, (state) => ({ ...state, refused: null })),
  on(loadStoredState, (state, stored) => {
    const { messages = [] } =
      (stored as { chat?: { outbox?: Partial<OutboxState> } }).chat?.outbox ?? {}
    return { ...state, messages: [...messages, ...state.messages] }
  }),
])

export const outbox = (state = initialState, action: ReduxAction) => reduce(state, action)

const factory = new AjaxFactory<OutgoingMessage>({
  crossDomain: BASE_REDUX_LIST_OPTIONS.crossDomain,
  getToken: BASE_REDUX_LIST_OPTIONS.getToken,
  method: 'POST',
  url: ({ channel }) => `${API_BASE}/${CHAT_CHANNELS}/${idPath(channel)}/messages/_sync`,
  useBody: true,
  serializeBody: ({ userId, ...message }) => JSON.stringify(message),
})

/** Says nothing against the message: the network, the token, or too much at once. */
const mayPass = (err: unknown) => {
  const status = getStatus(err)
  return status === undefined || isRecoverable(status) || [401, 408, 429].includes(status)
}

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
        (err) => {
          throw err
        },
        (err) => mayPass(err) && isOwn(),
      ),
    ),
    catchError((err) => (isOwn() ? of(messageRefused({ sent: message, err })) : EMPTY)),
  )
}

/** One after another: what was written offline keeps its order. */
const sendMessages: Epic = (action$, store) => {
  /** The store may hear of an outcome a moment later. */
  const decided = new Set<string>()
  const sendNext = (): Observable<ReduxAction> =>
    defer(() => {
      const userId = getSignedInUserId()
      const next = getOutbox(store.getState()).messages.find(
        (message) => userId && message.userId === userId && !decided.has(message.requestId),
      )
      if (!next) return EMPTY
      const outcome$ = send(next, store).pipe(tap(() => decided.add(next.requestId)))
      return concat(outcome$, sendNext())
    })
  return action$.pipe(
    ofType(postMessage, loadStoredState, pingServerSuccess),
    concatMap(sendNext),
    catchError(epicErrorHandler(logger, 'sendMessages')),
  )
}

const tellRefusal = injectEpic(['$toast'], (action$, _store, services) =>
  action$.pipe(
    ofType(messageRefused),
    tap(({ payload }) => {
      logger.error({ err: payload.err }, 'The server refused a message')
      services.$toast.showI18nMessage({
        messageId: 'server.default.error.message',
        type: TOAST_TYPES.error,
      })
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'tellRefusal')),
  ),
)

export const outboxEpics = [sendMessages, tellRefusal]
