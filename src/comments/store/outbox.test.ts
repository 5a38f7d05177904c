/*
 * Drives the reducer and epics of the outbox through a test store, with a mocked HTTP client and
 * fake timers. A request lands in `calls` together with an `answer$`, which the test settles
 * through `accept` or `refuse`, so it decides when and how the server answers. The providers set
 * the member and the token and can be called again in the middle of a test, and loadStoredState
 * plays the part of a restart.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import { loadStoredState } from '~/state/persistence'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { ViewMode } from '~/state/view-mode'
import {
  dropText,
  getOwn,
  holdText,
  type OutboxState,
  outbox,
  outboxEpics,
  postTextMessage,
} from './outbox'

interface Call {
  channel: string
  message: string
  requestId: string
  url: string
  answer$: Subject<HttpResponse>
}
/**
 * Vitest moves vi.mock above the imports, so the list that its factory fills has to be hoisted as
 * well.
 */
const calls = vi.hoisted(() => [] as Call[])
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest({ url, body }: HttpRequestConfig) {
    const answer$ = new Subject<HttpResponse>()
    // Spreading the parsed body shows the tests what really went out, including what was left out
    // of it.
    calls.push({ ...JSON.parse(String(body)), url, answer$ })
    return answer$
  },
}))

const showI18nMessage = vi.fn()
/**
 * The state has the shape that the epics and loadStoredState expect. Its chat on screen is always
 * 'open', so a refusal in that channel brings no toast, while one in 't1' does.
 */
const open = (stored?: OutboxState) => {
  const reduce = (state: { chat: { outbox: OutboxState } } | undefined, action: ReduxAction) => ({
    chat: { outbox: outbox(state?.chat.outbox, action), chatModal: { parentId: 'open' } },
  })
  const store = buildTestStore(reduce, outboxEpics, { $toast: { showI18nMessage } })
  if (stored) store.dispatch(loadStoredState({ chat: { outbox: stored } } as never))
  const waiting = () => store.getState().chat.outbox.messages.map(({ message }) => message)
  const write = (message: string, channel = 't1') =>
    store.dispatch(postTextMessage({ channel, message, callouts: [] }))
  return { store, waiting, write }
}
/**
 * Even 0 ms has its use: timers that are due and pending promises get their turn.
 */
const settled = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const accept = async (call: Call | undefined) => {
  call?.answer$.next({ status: 200, response: { id: call.requestId } } as HttpResponse)
  // The outbox joins its sends with concat, so the next one starts only when this one completes.
  call?.answer$.complete()
  await settled()
}
const refuse = async (call: Call | undefined, status: number) => {
  call?.answer$.error({ status })
  await settled()
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Emptied in place, because the mock goes on pushing to this very array.
  calls.length = 0
  provideApiToken(() => 'token')
  provideSignedInUserId(() => 'ines')
})
afterEach(() => vi.useRealTimers())

it('sends one message after another, and each again until the server answers', async () => {
  const { waiting, write } = open()
  write('first')
  write('second')
  await settled()
  // Two messages wait, but the channel counts as busy until the first is decided.
  expect(calls.map(({ message }) => message)).toEqual(['first'])

  await refuse(calls[0], 0)
  expect(waiting()).toEqual(['first', 'second'])
  // A minute outlasts the first wait, and the second call is left without an answer, so exactly
  // one call is added.
  await settled(60_000)
  expect(calls.map(({ message }) => message)).toEqual(['first', 'first'])
  expect(calls[1]?.requestId).toBe(calls[0]?.requestId)

  await accept(calls[1])
  expect(waiting()).toEqual(['second'])
  await accept(calls[2])
  expect(waiting()).toEqual([])
})

it('sends what waits as soon as the server answers a ping', async () => {
  const { store, write } = open()
  write('from the roof')
  await refuse(calls[0], 0)
  // Whoever hears of an outage asks for the server until it is over.
  const told = { mode: ViewMode.ENONET, err: { status: 0 } }
  // The payload of messageDelayed, which goes out at once while the next try still waits.
  expect(store.actions.at(-1)?.payload).toEqual(told)
  store.dispatch(pingServerSuccess())
  await refuse(calls[1], 503)
  store.dispatch(pingServerSuccess())
  // No time has passed since the refusals: the two pings alone cut the waits short, after no
  // answer as well as after a 503.
  expect(calls).toHaveLength(3)
})

it('has a chat made that its writer could not open, and then sends the text', async () => {
  const { store, waiting } = open()
  const target = { id: 't1', collection: 'tasks' }
  store.dispatch(postTextMessage({ channel: 't1', target, message: 'offline', callouts: [] }))
  await refuse(calls[0], 0)
  store.dispatch(pingServerSuccess())
  await accept(calls[1])
  await accept(calls[2])
  const asked = calls.map(({ url }) => url.replace(/.*chat-channels/, ''))
  // A new try repeats the whole send, linking included, so `/_link` is asked twice before the text
  // goes out. The target serves the linking only and is taken out of the message's body.
  expect(asked).toEqual(['/_link', '/_link', '/t1/messages/_sync'])
  expect(calls[2]).not.toHaveProperty('target')
  expect(waiting()).toEqual([])
})

it('keeps unfinished texts until their writer has sent or deleted them', () => {
  const { store } = open()
  const held = () => store.getState().chat.outbox.held.map(({ message }) => message)
  const hold = (message: string, requestId?: string) => {
    const action = holdText({ message, requestId, channel: 't1', callouts: [] })
    store.dispatch(action)
    return action.payload
  }
  const { requestId } = hold('Is the')
  hold('Done')
  hold('Is the plate', requestId)
  // A text held under a known id replaces the earlier one and moves to the end, so 'Done' now
  // comes first.
  expect(held()).toEqual(['Done', 'Is the plate'])
  store.dispatch(dropText({ requestId }))
  expect(held()).toEqual(['Done'])
})

it('gives a refused text back, and goes on with the next', async () => {
  const { store, waiting, write } = open()
  write('too long')
  write('short')
  await refuse(calls[0], 400)
  const reason = 'default.save.validation.message'
  expect(store.getState().chat.outbox.held).toMatchObject([
    { message: 'too long', refusal: reason },
  ])
  expect(showI18nMessage).toHaveBeenCalledExactlyOnceWith({
    messageId: reason,
    type: 'error',
  })
  expect(waiting()).toEqual(['short'])
  expect(calls.at(-1)?.message).toBe('short')
  // This refusal falls in the chat on screen, which shows it beside the text, so the count of
  // toasts stays at one.
  write('where it can be seen', 'open')
  await refuse(calls.at(-1), 400)
  expect(showI18nMessage).toHaveBeenCalledOnce()
})

it('gives back what the server refuses by the session, which the store holds', async () => {
  const { store, waiting, write } = open()
  const token = `head.${btoa('{}')}.signature`
  // Redux throws when getState is called while a reducer runs. This provider would set that off if
  // the failure were judged in the reducer, so the epic has to work out the refusal before it
  // dispatches.
  provideApiToken(() => store.getState() && token)
  write('after leaving')
  await refuse(calls[0], 401)
  expect(waiting()).toEqual([])
  expect(store.getState().chat.outbox.held).toMatchObject([
    { message: 'after leaving', refusal: 'failure.permission.message' },
  ])
  expect(calls).toHaveLength(1)
})

it('sends a refused text again under its id: the server may have taken it before', async () => {
  const { store, waiting, write } = open()
  write('first')
  await refuse(calls[0], 404)
  const [{ channel = '', message = '', callouts = [], requestId } = {}] =
    store.getState().chat.outbox.held
  // A requestId that is passed in is kept; without it, `sign` would make a new one.
  store.dispatch(postTextMessage({ channel, message, callouts, requestId }))
  await settled()
  expect(calls[1]?.requestId).toBe(calls[0]?.requestId)
  await accept(calls[1])
  expect(waiting()).toEqual([])
})

it('sends once more what the device brings back after it was sent', async () => {
  const { store, waiting, write } = open()
  write('from the roof')
  const stored = store.getState().chat
  await accept(calls[0])
  // The outbox is empty again, so `join` finds nothing to leave out and the message waits anew.
  // Loading the state is itself one of the actions that set off the sending.
  store.dispatch(loadStoredState({ chat: stored } as never))
  await accept(calls[1])
  expect(waiting()).toEqual([])
})

it('lets no channel wait for another', async () => {
  const { write } = open()
  write('stuck')
  await refuse(calls[0], 500)
  // 't1' stays busy while it waits for its next try, but that is noted by channel, so 't2' starts
  // at once.
  write('other chat', 't2')
  await settled()
  expect(calls.map(({ message }) => message)).toEqual(['stuck', 'other chat'])
})

it('keeps all that was refused, over a restart and for its writer alone', async () => {
  const { store, write } = open()
  write('first')
  write('second')
  await refuse(calls[0], 403)
  await refuse(calls[1], 403)
  const { held } = open(store.getState().chat.outbox).store.getState().chat.outbox
  expect(getOwn(held).map(({ message }) => message)).toEqual(['first', 'second'])
  // The texts stay in the state whoever is signed in; getOwn hides them from the others.
  provideSignedInUserId(() => 'jonah')
  expect(getOwn(held)).toEqual([])
})

it('sends what was written before a restart, but only as the member who wrote it', async () => {
  const { store, write } = open()
  write('from the roof')
  const stored = store.getState().chat.outbox

  provideSignedInUserId(() => 'jonah')
  // Forgets the call of the first store, so that the empty list below speaks for the second one.
  calls.length = 0
  const other = open(stored)
  await settled(60_000)
  expect(calls).toEqual([])
  expect(other.waiting()).toEqual(['from the roof'])

  provideSignedInUserId(() => 'ines')
  // Actions set off the sending, so `other` stays quiet although its writer is signed in again,
  // and the first call is that of `own`.
  const own = open(stored)
  await settled()
  await accept(calls[0])
  expect(own.waiting()).toEqual([])
})
