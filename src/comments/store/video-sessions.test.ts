/*
 * Drives the video session requests, epics and reducer together through a test store, with the
 * HTTP client, the build target and the services replaced. A request is recorded with a subject,
 * and the test decides when and how it is answered. Since tokens are read and written through
 * promises, a test has to let them settle before it looks at the state or the next request.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import { buildTestStore } from '~/state/epics/test-store'
import { pingServerSuccess } from '~/state/server/ping-actions'
import type { VideoSessionState } from './video-session-state'
import { videoSessionRequests, videoSessionsActions } from './video-sessions'

/**
 * Vitest moves vi.mock above the other statements, so whatever the mock factories use has to be
 * hoisted along with them.
 */
const { isPhone, calls } = vi.hoisted(() => ({
  isPhone: vi.fn(() => false),
  calls: [] as { path: string; body: unknown; answer$: Subject<HttpResponse> }[],
}))
vi.mock('~/core-utilities/build-target', async (original) => ({
  ...(await original<object>()),
  // Asks the mock at each call, so one test can turn into a phone after the modules have loaded.
  isWebBuild: () => !isPhone(),
}))
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest({ method, url, body }: HttpRequestConfig) {
    // The subject stays silent until the test sends an answer or an error through it, which leaves
    // the request in flight for as long as needed.
    const answer$ = new Subject<HttpResponse>()
    // Cuts the address up to and including chat-channels, so that a path reads like "POST
    // /t1/video-sessions/create" whatever the base is.
    calls.push({ path: `${method} ${url.replace(/.*chat-channels/, '')}`, body, answer$ })
    return answer$
  },
}))

const tokens = new Map<string, string>()
const services = {
  videoSessionService: {
    getToken: async (id: string) => tokens.get(id) ?? null,
    setToken: vi.fn(async () => true),
  },
  $state: { href: (name: string, params: object) => `${name} ${Object.values(params)}` },
  $toast: { showI18nMessage: vi.fn() },
}
const open = vi.fn<typeof window.open>()
/**
 * A timeout runs after the promise callbacks that are already queued, so token lookups and their
 * follow-up actions are done by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))
const answer = async (response: object) => {
  calls.at(-1)?.answer$.next({ status: 200, response } as HttpResponse)
  await settled()
}

const start = () => {
  const { reducer } = videoSessionRequests.reducers
  // The reducer is mounted under chat.videoSession because the selectors of the requests look for
  // their state there.
  const store = buildTestStore<{ chat: { videoSession: VideoSessionState } }>(
    (state, action) => ({ chat: { videoSession: reducer(state?.chat.videoSession, action) } }),
    videoSessionRequests.epics.epics,
    services,
  )
  return { ...store, session: () => store.getState().chat.videoSession }
}

beforeEach(() => {
  vi.stubGlobal('open', open)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  provideApiToken(() => 'token')
  // Any window will do: a truthy result means that the tab was opened.
  open.mockReturnValue(window)
})
afterEach(() => {
  vi.clearAllMocks()
  // Emptied in place, since the HTTP mock holds on to this very array.
  calls.length = 0
  tokens.clear()
  isPhone.mockReturnValue(false)
})

const CALL = { channelId: 't1', sessionId: 's1' }

it('opens a new call in a tab, once the server has it', async () => {
  const { dispatch } = start()
  dispatch(videoSessionsActions.createSession.sendRequest({ channelId: 't1', invites: [] }))
  expect(calls).toMatchObject([{ path: 'POST /t1/video-sessions/create', body: '{"invites":[]}' }])
  await answer({ ...CALL, sessionToken: 'T' })
  expect(services.videoSessionService.setToken).toHaveBeenCalledWith('s1', 'T')
  // The fake href joins the parameter values with a comma, hence "t1,s1".
  expect(open).toHaveBeenCalledExactlyOnceWith('video-chat t1,s1', '_blank')
  expect(services.$toast.showI18nMessage).not.toHaveBeenCalled()
})

it('offers the call when the browser has kept its tab back', async () => {
  // Null once stands for a blocked tab. The handler of the toast then opens a second time, which
  // makes two calls.
  open.mockReturnValueOnce(null)
  start().dispatch(videoSessionsActions.navToVideo(CALL))
  const { action } = services.$toast.showI18nMessage.mock.lastCall?.[0] ?? {}
  action.handler()
  expect(open).toHaveBeenCalledTimes(2)
})

it('changes the page on a phone', () => {
  isPhone.mockReturnValue(true)
  const { dispatch, actions } = start()
  dispatch(videoSessionsActions.navToVideo(CALL))
  expect(actions.at(-1)?.payload).toMatchObject({ to: 'video-chat', params: CALL })
  expect(open).not.toHaveBeenCalled()
})

it('gives the token that the device keeps, and else the one of joining', async () => {
  const { dispatch, session } = start()
  tokens.set('s1', 'kept')
  dispatch(videoSessionsActions.getSessionToken(CALL))
  await settled()
  expect(session()).toMatchObject({ ...CALL, sessionToken: 'kept' })

  dispatch(videoSessionsActions.getSessionToken({ channelId: 't2', sessionId: 's2' }))
  // Checked before anything settles: the token of the first call must be gone as soon as another
  // one is asked for.
  expect(session().sessionToken).toBeNull()
  await settled()
  expect(calls).toMatchObject([{ path: 'POST /t2/video-sessions/join', body: undefined }])
  // The answer names no channel and another session than s2. The state takes t2 from the request
  // and s3 from the answer.
  await answer({ sessionId: 's3', sessionToken: 'new' })
  expect(session()).toMatchObject({ channelId: 't2', sessionId: 's3', sessionToken: 'new' })

  dispatch(videoSessionsActions.resetSession())
  expect(session()).toMatchObject({ sessionToken: null, joinSession: { status: 'PENDING' } })
})

it('tells of a call that could not start', async () => {
  const { dispatch, session } = start()
  dispatch(videoSessionsActions.startSession.sendRequest({ ...CALL, invites: ['u'] }))
  calls.at(-1)?.answer$.error({ status: 503 })
  await settled()
  expect(services.$toast.showI18nMessage).toHaveBeenCalledOnce()
  expect(session().startSession.status).toBe('ERROR')
})

it('asks again for the token of a call until the server decides, or the page is left', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { dispatch, session } = start()
  const fail = async (status: number) => {
    calls.at(-1)?.answer$.error({ status })
    await settled()
    // The ping ends the wait for a retry at once, so the test need not sit through the delay.
    dispatch(pingServerSuccess())
  }
  dispatch(videoSessionsActions.getSessionToken(CALL))
  await settled()
  // A 503 is not final, so the ping sends a second request. The 403 after it is, and the count
  // stays at two.
  await fail(503)
  expect(calls).toHaveLength(2)
  await fail(403)
  expect(calls).toHaveLength(2)
  expect(session().joinSession).toMatchObject({ status: 'ERROR', err: { status: 403 } })

  dispatch(videoSessionsActions.joinSession.sendRequest({ channelId: 't1' }))
  calls.at(-1)?.answer$.error({ status: 503 })
  await settled()
  dispatch(videoSessionsActions.resetSession())
  // The third request fails with a 503 as well, but the reset has ended its wait, so this ping
  // sends no fourth.
  dispatch(pingServerSuccess())
  expect(calls).toHaveLength(3)
})
