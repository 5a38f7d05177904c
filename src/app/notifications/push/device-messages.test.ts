/*
 * Drives DeviceMessages with a hand-made store, toast and chat opener, and records what is opened
 * or offered in two shared arrays. A test sends pushes with receive, moves the router with goTo
 * and presses the toasts. The clock is faked, and since the opening is delayed by a timer of zero,
 * nothing opens until a test advances it.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { DeviceMessages } from './device-messages'

/**
 * Equals RESTART_TIME in device-messages.ts, which is not exported, so both have to change
 * together.
 */
const RESTART = 30_000
const AT_HOME = { currentState: { name: 'app.user-home' }, currentParams: {} }
const STARTING = { currentState: { name: 'mobile-login' }, currentParams: {} }
const IN_CALL = { currentState: { name: 'video-chat' }, currentParams: { sessionId: 's1' } }
const call = { type: 'video-chat-invite', channelId: 'c1', sessionId: 's1' }

/**
 * A chat is recorded as its channel id, a call as a pair: 'c2' or ['c1', 's1'].
 */
const opened: unknown[] = []
const toasts: { text: string; title?: string; press: () => void }[] = []

function start() {
  const auth = { data: { isAuthenticated: true } }
  const state$ = new BehaviorSubject({ auth, router: AT_HOME as object })
  const opener = {
    // Chat pushes for this channel are dropped, as its chat counts as open.
    getOpenChannelId: () => 'shown',
    showChannel: (id: string) => opened.push(id),
    joinCall: ({ channelId, sessionId }: typeof call) => opened.push([channelId, sessionId]),
  }
  const messages = new DeviceMessages({
    $injector: { has: () => true, get: () => opener },
    $ngRedux: { getState: () => state$.value, state$ },
    $toast: {
      showMessageSync: (text: string, title: string, _type: string, options: never) => {
        const { action } = options as { action: { handler(): void } }
        toasts.push({ text, title, press: action.handler })
      },
    },
  } as never)
  return {
    messages,
    receive: (data: unknown, isInForeground = false, text?: string) =>
      messages.receive({ title: 'Ann', text, data, isInForeground }),
    goTo: (router: object) => state$.next({ auth, router }),
    leave: () => state$.next({ auth: { data: { isAuthenticated: false } }, router: AT_HOME }),
  }
}

beforeEach(() => {
  opened.length = 0
  toasts.length = 0
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

it('offers what comes while the app is used, and opens what the user came back for', () => {
  const { receive, goTo } = start()
  const chat = { type: 'chat', targetId: 'c2' }
  // Sixty characters are cut to 40, the ellipsis included: 39 times "x" and "…".
  receive(chat, true, 'x'.repeat(60))
  receive(chat, true)
  receive(call, true)
  expect(toasts.map(({ text }) => text)).toEqual([
    `${'x'.repeat(39)}…`,
    "You've received a new message",
    "You've been invited to a video chat",
  ])
  expect(opened).toEqual([])
  // The first toast stays unpressed. The other two open 'c2' and the call, and the push received
  // in the background adds the last 'c2'.
  for (const { press } of toasts.slice(1)) press()
  receive(chat)
  vi.advanceTimersByTime(0)
  expect(opened).toEqual(['c2', ['c1', 's1'], 'c2'])

  goTo(IN_CALL)
  // None of these leads anywhere: the chat is open, the user is in that call, the target is
  // missing, or the type is unknown. The invitation added below lacks its sessionId.
  const known = [{ ...chat, targetId: 'shown' }, call, { type: 'chat' }, { type: 'other' }, null]
  for (const data of [...known, { type: 'video-chat-invite', channelId: 'c1' }]) receive(data, true)
  vi.advanceTimersByTime(RESTART)
  expect([toasts.length, opened.length]).toEqual([3, 3])
})

it('opens what has started the app on its first page of members', () => {
  const { receive, messages, goTo } = start()
  goTo(STARTING)
  receive({ type: 'chat', targetId: 'c2' })
  messages.accept(call)
  // Time alone opens nothing; the messages wait for a page inside the app.
  vi.advanceTimersByTime(1000)
  expect(opened).toEqual([])
  goTo(AT_HOME)
  // The change of the page still closes what is open.
  expect(opened).toEqual([])
  vi.advanceTimersByTime(0)
  expect(opened).toEqual(['c2', ['c1', 's1']])
})

// Each row acts one millisecond before the call would open, and gives how many calls are open in
// the end.
it.each([
  ['once the app is back', () => {}, 1],
  ['unless the user has been there', ({ goTo }) => [IN_CALL, AT_HOME].forEach(goTo), 0],
  ['unless it was rejected', ({ messages }) => messages.reject(call), 0],
  ['once, also when it was answered before', ({ messages }) => messages.accept(call), 1],
  ['once, also when it comes again', ({ receive }) => receive(call), 1],
  ['unless the member has left', ({ leave }) => leave(), 0],
] satisfies [string, (app: ReturnType<typeof start>) => void, number][])(
  'opens the call that brought the app back %s',
  (_when, act, times) => {
    const app = start()
    app.receive(call)
    vi.advanceTimersByTime(RESTART - 1)
    act(app)
    expect(opened.length).toBeLessThan(2)
    // Ends at 60,000 ms. A call that came again at 29,999 is due at 59,999, so a second opening
    // would be counted too.
    vi.advanceTimersByTime(RESTART + 1)
    expect(opened).toHaveLength(times)
  },
)
