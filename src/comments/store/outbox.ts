import {
  catchError,
  concat,
  defer,
  EMPTY,
  filter,
  ignoreElements,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  race,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs'
import type { Callout, ChatMessage } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS } from '~/comments/names'
import { getFailureMessage, getRetryDelay, isFault, isFinal } from '~/core-utilities/failures'
import { idPath } from '~/core-utilities/id-path'
import type { RecordLink } from '~/core-utilities/links'
import { buildQueueIdGenerator } from '~/core-utilities/queue-id'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { SyncStatus } from '~/state/enums'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { loadStoredState } from '~/state/persistence'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { SYNC_MODEL_PATH } from '~/state/requests/sync-paths'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { describeFailure } from '~/state/syncing/back-off'
import { linkFactory } from './link-chat'
import { getCurrentChatModalId, getOutbox } from './selectors'

/** A message that the server has neither taken nor refused yet. */
export interface OutgoingMessage {
  requestId: string
  /** Nobody else's token may send it. */
  userId: string | null
  type: 'TEXT'
  channel: string
  /** What a chat is about that may not exist yet: its writer has never seen it on this device. */
  target?: RecordLink
  /** What the chat is called. */
  name?: string | null
  message: string
  callouts: Callout[]
  date: number
}

/** A text that waits for its writer, in the chat that it was meant for. */
export interface HeldText extends OutgoingMessage {
  /** The message key of why the server refused it; without one it was left before it was sent. */
  refusal?: string
}

export interface OutboxState {
  /** In the order in which they were written. */
  messages: OutgoingMessage[]
  held: HeldText[]
}

interface Submission
  extends Pick<OutgoingMessage, 'channel' | 'target' | 'name' | 'message' | 'callouts'> {
  /** Of a text that is known already: if it went out before, the server may have taken it. */
  requestId?: string
}

const { prefix: PREFIX } = getOutbox

const postMessage = makeActionCreator<OutgoingMessage>(PREFIX, 'POST_TEXT_MESSAGE')

/** Tells the server a message that is sent again from another one with the same words. */
const queueIdGenerator = buildQueueIdGenerator(PREFIX)

const sign = ({ requestId = queueIdGenerator(), ...text }: Submission): OutgoingMessage => ({
  ...text,
  requestId,
  userId: getSignedInUserId(),
  type: 'TEXT',
  date: Date.now(),
})

export const postTextMessage = Object.assign(
  (submission: Submission) => postMessage(sign(submission)),
  { TYPE: postMessage.TYPE },
)

export const messageStored = makeActionCreator<{ sent: OutgoingMessage; model: ChatMessage }>(
  PREFIX,
  'MESSAGE_STORED',
)
/** Says why: to judge a failure takes the session, which the reducer may not read. */
const messageRefused = makeActionCreator<{ sent: OutgoingMessage; refusal: string; err: unknown }>(
  PREFIX,
  'MESSAGE_REFUSED',
)
/** It goes out as soon as the server answers again. */
const messageDelayed = makeActionCreator<ReturnType<typeof describeFailure>>(
  PREFIX,
  'MESSAGE_DELAYED',
)
const holdMessage = makeActionCreator<HeldText>(PREFIX, 'HOLD_TEXT')
/** Keeps what was typed until its writer is back. */
export const holdText = (text: Submission) => holdMessage(sign(text))
/** Its writer has sent or deleted it. */
export const dropText = makeActionCreator<Pick<HeldText, 'requestId'>>(PREFIX, 'DROP_TEXT')

/** What others wrote on this device is none of the member's business. */
export const getOwn = <Text extends OutgoingMessage>(messages: Text[]) => {
  const userId = getSignedInUserId()
  return messages.filter((message) => userId && message.userId === userId)
}

const initialState: OutboxState = { messages: [], held: [] }

const without = <Text extends OutgoingMessage>(
  texts: Text[],
  { requestId }: Pick<OutgoingMessage, 'requestId'>,
) => texts.filter((text) => text.requestId !== requestId)

const hold = ({ messages, held }: OutboxState, text: HeldText): OutboxState => ({
  messages: without(messages, text),
  held: [...without(held, text), text],
})

/** What waits here already is not taken in twice. */
const join = <Text extends OutgoingMessage>(stored: Text[] = [], own: Text[]) => [
  ...own.reduce<Text[]>(without, stored),
  ...own,
]

const reduce = reduceCases<OutboxState>([
  on(postMessage, (state, message) => ({ ...state, messages: [...state.messages, message] })),
  on(messageStored, (state, { sent }) => ({
    ...state,
    messages: without(state.messages, sent),
  })),
  on(messageRefused, (state, { sent, refusal }) => hold(state, { ...sent, refusal })),
  on(holdMessage, hold),
  on(dropText, (state, text) => ({ ...state, held: without(state.held, text) })),
  on(loadStoredState, (state, stored) => {
    const { messages, held } =
      (stored as { chat?: { outbox?: Partial<OutboxState> } }).chat?.outbox ?? {}
    return {
      messages: join(messages, state.messages),
      held: join(held, state.held),
    }
  }),
])

export const outbox = (state = initialState, action: ReduxAction) => reduce(state, action)

const factory = new AjaxFactory<OutgoingMessage>({
  ...API_ACCESS,
  method: 'POST',
  url: ({ channel }) =>
    `${API_BASE}/${CHAT_CHANNELS}/${idPath(channel)}/messages/${SYNC_MODEL_PATH}`,
  // On a line that has died, an answer may never come.
  requestTimeout: 25_000,
  useBody: true,
  serializeBody: ({ userId, target, name, ...message }) =>
    JSON.stringify({ ...message, syncStatus: SyncStatus.IN_PROGRESS }),
})

/** Sends until the server has decided. */
const send = (
  sent: OutgoingMessage,
  action$: Observable<ReduxAction>,
  store: EpicStore,
  failures = 0,
): Observable<ReduxAction> => {
  const isOwn = () => sent.userId === getSignedInUserId()
  const sendLater = () =>
    race(timer(getRetryDelay(failures + 1)), action$.pipe(ofType(pingServerSuccess))).pipe(
      take(1),
      switchMap(() => send(sent, action$, store, failures + 1)),
    )
  const send$ = defer(() => (isOwn() ? factory.sendRequest(sent, store.getState()) : EMPTY))
  const link$ = defer(() =>
    isOwn() && sent.target ? linkFactory.sendRequest(sent.target, store.getState()) : EMPTY,
  )
  return concat(link$.pipe(ignoreElements()), send$).pipe(
    map(({ response }) => messageStored({ sent, model: response as ChatMessage })),
    catchError((err) => {
      if (!isOwn()) return EMPTY
      if (isFinal(err)) return of(messageRefused({ sent, refusal: getFailureMessage(err), err }))
      logger.warn({ err }, 'A message could not be sent')
      return merge(sendLater(), of(messageDelayed(describeFailure(err))))
    }),
  )
}

/** Those of a channel one after another: what was written offline keeps its order. */
const sendMessages: Epic = (action$, store) => {
  const busy = new Set<string>()
  const getWaiting = () => getOwn(getOutbox(store.getState()).messages)
  const sendNext = (channel: string): Observable<ReduxAction> =>
    defer(() => {
      const next = getWaiting().find((message) => message.channel === channel)
      if (!next) {
        busy.delete(channel)
        return EMPTY
      }
      return concat(send(next, action$, store), sendNext(channel))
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

const tellRefusal = injectEpic(['$toast'], (action$, store, services) =>
  action$.pipe(
    ofType(messageRefused),
    tap(({ payload }) => {
      const level = isFault(payload.err) ? 'error' : 'info'
      logger[level]({ err: payload.err }, 'The server refused a message')
      // The open chat says so beside the text.
      if (getCurrentChatModalId(store.getState()) === payload.sent.channel) return
      services.$toast.showI18nMessage({
        messageId: payload.refusal,
        type: TOAST_TYPES.error,
      })
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'tellRefusal')),
  ),
)

export const outboxEpics = [sendMessages, tellRefusal]
