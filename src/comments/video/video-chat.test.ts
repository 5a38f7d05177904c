/*
 * Checks the parts of a video call without a camera or a server: the layout classes, the session,
 * the way out, the choice of a token and the wording of problems. The session tests hand
 * `CallSession` a fake core with just the methods that the case needs, and read the outcome from
 * the last state given to `show`. Events of the core are played by calling the handlers that the
 * session registered through `on`.
 */
import { firstValueFrom, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { CallCore } from '~/platform/video-calls'
import { findCallOptions } from './call-options'
import { findProblem } from './call-problem'
import { CallSession, type CallState, initialCall, REFUSED } from './call-session'
import { buildOnEndCall } from './leave-call'
import { containerClasses } from './video-chat-view'

/**
 * Vitest lifts `vi.mock` above the imports, so its factory can use just what is lifted with it. A
 * plain constant would not be set yet.
 */
const isPhone = vi.hoisted(() => vi.fn(() => false))
// The rest of the module stays real. Both build checks hang on `isPhone`, so one switch turns the
// web into a phone and they cannot both be true.
vi.mock('~/core-utilities/build-target', async (original) => ({
  ...(await original<object>()),
  isWebBuild: () => !isPhone(),
  isPhoneBuild: isPhone,
}))

beforeEach(() => {
  // Keeps expected warnings and errors out of the test output. `restoreAllMocks` gives the console
  // back.
  for (const level of ['warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {})
})
afterEach(() => {
  // Set back by hand, so that a phone chosen in one test does not carry over into the next.
  isPhone.mockReturnValue(false)
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

/**
 * The own camera is fixed at 1, as `containerClasses` does not read that count.
 */
const meta = (cameras: number, ownScreen = 0, otherScreen = 0) => ({
  publisher: { camera: 1, screen: ownScreen },
  subscriber: { camera: cameras, screen: otherScreen },
})
/**
 * Cuts the common prefix, so that the table can list bare marks: `VideoChat__streams
 * VideoChat__streams_large VideoChat__streams_hidden` becomes `large hidden`. The own camera comes
 * first, those of others second.
 */
const marksOf = (state: Pick<CallState, 'active' | 'meta'>) => {
  const { ownCamera, otherCameras } = containerClasses(state)
  const pick = (classes: string) =>
    classes
      .replace(/VideoChat__streams_?/g, '')
      .trim()
      .split(/\s+/)
      .join(' ')
  return [pick(ownCamera), pick(otherCameras)]
}

it.each([
  ['before the call', false, { active: false }, ['large', 'large hidden']],
  [
    'with three others',
    false,
    { active: true, meta: meta(3) },
    ['small', 'large active-gt2 active-odd'],
  ],
  [
    'with a screen of others',
    false,
    { active: true, meta: meta(2, 0, 1) },
    ['small left', 'small'],
  ],
  ['with an own screen', false, { active: true, meta: meta(0, 1) }, ['small left', 'small hidden']],
  ['on a phone', true, { active: true, meta: meta(2) }, ['large', 'small']],
])('shares the room between the pictures %s', (_when, phone, state, marks) => {
  isPhone.mockReturnValue(phone)
  expect(marksOf(state)).toEqual(marks)
})

it('mutes also what was muted while the camera started', async () => {
  // Holds `startCall` open until a value is sent, which leaves time to mute while the camera is
  // starting.
  const started$ = new Subject<object>()
  const core = {
    on: vi.fn(),
    startCall: vi.fn(() => firstValueFrom(started$)),
    toggleLocalAudio: vi.fn(),
    toggleLocalVideo: vi.fn(),
  }
  const show = vi.fn()
  const session = new CallSession(core as unknown as CallCore, show)
  // Not awaited yet: the promise cannot settle before `started$` gives a value.
  const joining = session.join()
  expect(show).toHaveBeenLastCalledWith({ ...initialCall, joining: true })
  session.setToggles({ audio: false, video: true })
  // Forgets the calls made so far, so the check below can be met only by a call made after the
  // camera has started.
  core.toggleLocalAudio.mockClear()
  started$.next({})
  await joining
  expect(core.toggleLocalAudio).toHaveBeenCalledWith(false)
  expect(show).toHaveBeenLastCalledWith({ ...initialCall, active: true })
})

it('goes back to "Click to Join Call" when the camera does not start', async () => {
  const err = new Error('Permission denied')
  const core = { on: vi.fn(), startCall: () => Promise.reject(err) }
  const show = vi.fn()
  // `join` has to resolve although `startCall` rejects, or this line would fail the test. The
  // error arrives in the state instead.
  await new CallSession(core as unknown as CallCore, show).join()
  expect(show).toHaveBeenLastCalledWith({ ...initialCall, err })
})

it('connects again after the line was lost, and waits for the member', async () => {
  // Comes before the session is made, so that its waits run on the fake clock.
  vi.useFakeTimers()
  const connect = vi.fn(async () => {})
  const on = vi.fn()
  const show = vi.fn()
  const core = {
    on,
    connect,
    startCall: async () => {},
    toggleLocalAudio() {},
    toggleLocalVideo() {},
  }
  const session = new CallSession(core as unknown as CallCore, show)
  session.connect()
  // Moves no time, but lets the promise of `connect` settle.
  await vi.advanceTimersByTimeAsync(0)
  await session.join()
  expect(show.mock.lastCall?.[0]).toMatchObject({ connected: true, active: true })

  // Fails the next attempt alone. Later ones fall back to the function that resolves.
  connect.mockRejectedValueOnce(new Error('No network'))
  // Plays the loss of the line by calling the handler registered under that name.
  on.mock.calls.find(([name]) => name === 'lost')?.[1]()
  // After 4000 ms the line is still down, and after 6000 ms in all it is back. `active` stays
  // false then, so the member has to join again.
  await vi.advanceTimersByTimeAsync(4000)
  expect(show.mock.lastCall?.[0].connected).toBe(false)
  await vi.advanceTimersByTimeAsync(2000)
  expect(show.mock.lastCall?.[0]).toMatchObject({ connected: true, active: false })
})

it('leaves for good a call that the member may not be in any more', async () => {
  // Keeps the handlers by event name, so that the test can raise an event itself.
  const tell = new Map<string, () => void>()
  const on = (name: string, handler: () => void) => tell.set(name, handler)
  const core = { on, connect: vi.fn(async () => {}), disconnect: vi.fn() }
  const show = vi.fn()
  const session = new CallSession(core as unknown as CallCore, show)
  session.connect()
  // Comes before the promise of `connect` has settled, so the refusal has to hold against a
  // connection that completes late.
  tell.get('refused')?.()
  // A real timer runs after the pending promises, so a late change of state would be seen below.
  await new Promise((resolve) => setTimeout(resolve))
  expect([core.connect, core.disconnect].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
  expect(show).toHaveBeenLastCalledWith({ ...initialCall, err: REFUSED })
})

// The columns are the build, whether the tab is closed, the state before the call and the state to
// go to.
it.each([
  ['closes the tab', false, true, 'app.tasks', undefined],
  ['goes home where the tab stays', false, false, 'app.tasks', 'app.user-home'],
  ['goes back on a phone', true, false, 'app.tasks', 'app.tasks'],
  ['goes home on a phone that came from elsewhere', true, false, 'login', 'app.user-home'],
])('at the end of a call %s', (_what, phone, closed, prev, to) => {
  isPhone.mockReturnValue(phone)
  // `closed` is fixed beforehand and stands for the outcome of `close`, which does nothing here.
  vi.stubGlobal('window', { close: vi.fn(), closed })
  const dispatch = vi.fn()
  const router = { prevState: { name: prev }, prevParams: { taskId: 't1' } }
  buildOnEndCall(router as never, dispatch)()
  // When nothing was dispatched the whole chain gives undefined, which is what the row with the
  // closed tab expects.
  expect(dispatch.mock.lastCall?.[0].payload.to).toBe(to)
})

it.each([
  ['of this call', {}, 's1'],
  ['that leads into a newer call of the channel', { sessionId: 's2' }, 's2'],
  ['of a call in another channel', { channelId: 't2' }, undefined],
  ['of an earlier call in this channel', { askedSessionId: 's0', sessionId: 's0' }, undefined],
  ['that has run out', { sessionToken: 'old' }, undefined],
  ['that is still to come', { sessionToken: null }, undefined],
])('connects with the token %s: %o', (_which, change, sessionId) => {
  const call = { channelId: 't1', sessionId: 's1' }
  // Starts from a token that fits the call, so each row shows the effect of its one change. In the
  // second row `askedSessionId` is still `s1`, so the newer session `s2` is accepted.
  const token = { ...call, askedSessionId: 's1', sessionToken: 'T', ...change }
  // The third argument is the token that counts as run out: the row with `old` matches it and gets
  // no options.
  expect(findCallOptions(call, token, 'old', 'Ann')?.credentials.sessionId).toBe(sessionId)
})

/**
 * The message stays empty, so the name alone can tell these errors apart.
 */
const NAMED = (name: string) => Object.assign(new Error(), { name })

// The columns are `connected`, the error of the call, the error of the token request, and the
// expected reason and `isFinal`. A 403 is final and a 503 is not, which decides whether the mask
// goes on showing its spinner.
it.each([
  ['no right to it', false, undefined, { status: 403 }, 'failure.permission.message', true],
  ['a server in trouble', false, undefined, { status: 503 }, 'failure.server.message', false],
  ['a chat that they have lost', false, REFUSED, null, 'video.chat.refused.message', true],
  ['a line that fails', false, new Error('x'), null, 'failure.server.message', false],
  [
    'a blocked camera',
    true,
    NAMED('NotAllowedError'),
    null,
    'video.chat.device.refused.message',
    true,
  ],
  [
    'no camera',
    true,
    NAMED('OT_NO_DEVICES_FOUND'),
    null,
    'video.chat.device.missing.message',
    true,
  ],
  ['a busy camera', true, NAMED('NotReadableError'), null, 'video.chat.device.busy.message', true],
])(
  'names what keeps a member from a call: %s',
  (_what, connected, err, tokenError, reason, isFinal) => {
    expect(findProblem({ connected, err }, tokenError)).toEqual({ reason, isFinal })
  },
)
