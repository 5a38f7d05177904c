/*
 * Runs the epic against fakes of the toast, the translation, the router and the connection, with a
 * subject as its action stream, and checks what follows a failed change of page. A test sends the
 * failure with `fail`, waits for the toast, then calls the handler in it as a tap would. The epic
 * is subscribed once for the whole file, so its output gathers in one array.
 */
import { of, Subject, throwError } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { OFFLINE } from '~/core-utilities/failures'
import * as freshPage from '~/core-utilities/fresh-page'
import type { ToastAction } from '~/core-utilities/toast'
import * as httpClient from '~/platform/http-client'
import { MissingScreens } from '~/platform/pages/screens'
import { stateChangeError, stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { onMissingScreens } from './on-missing-screens'

const showI18nMessage = vi.fn<(toast: { action: ToastAction }) => void>()
const services = {
  $toast: { showI18nMessage },
  $translate: { text: (key: string) => key },
  $state: { href: (name: string) => `#/${name}` },
  FirebaseConnectionService: { online: true },
}
const action$ = new Subject<ReduxAction>()
/**
 * Clearing the mocks leaves this array as it is, so a test that compares it whole has to start
 * from an empty one.
 */
const answers: ReduxAction[] = []
onMissingScreens(action$, {} as never, services as never).subscribe((it) => answers.push(it))

const fail = (err = new MissingScreens(), fromState = { name: 'app.user-home' }) =>
  action$.next(
    stateChangeError({
      err,
      toState: { name: 'app.settings' },
      toParams: {},
      fromState,
    } as never),
  )

beforeEach(() => vi.clearAllMocks())

it('asks again for the code of a page when the member does', async () => {
  fail()
  await vi.waitFor(() => expect(showI18nMessage).toHaveBeenCalled())
  showI18nMessage.mock.calls[0]?.[0].action.handler()
  await vi.waitFor(() => expect(answers).toEqual([stateGo('app.settings', {})]))
})

it('loads the app anew where the code is still on its way, unless it would lose something', async () => {
  const loadPageAnew = vi.spyOn(freshPage, 'loadPageAnew').mockReturnValue()
  const retry = async () => {
    vi.clearAllMocks()
    answers.length = 0
    // The third argument selects the case in which asking again may load the app anew instead of
    // going to the state.
    fail(new MissingScreens('', {}, true))
    await vi.waitFor(() => expect(showI18nMessage).toHaveBeenCalled())
    showI18nMessage.mock.calls[0]?.[0].action.handler()
  }
  const stay = async () => {
    await retry()
    await vi.waitFor(() => expect(answers).toEqual([stateGo('app.settings', {})]))
    // `retry` has cleared the spy, so the call from the first, online round does not count here.
    expect(loadPageAnew).not.toHaveBeenCalled()
  }
  await retry()
  expect(loadPageAnew).toHaveBeenCalledExactlyOnceWith('#/app.settings')
  services.FirebaseConnectionService.online = false
  await stay()
  services.FirebaseConnectionService.online = true
  // The connection is back by now, so work that could be lost is the only thing left to keep the
  // app from loading anew.
  const endWork = addWorkPlace(() => true)
  await stay()
  endWork()
})

it('says why there is no first page yet, and begins anew once the server answers', async () => {
  vi.useFakeTimers()
  const loadPageAnew = vi.spyOn(freshPage, 'loadPageAnew').mockReturnValue()
  document.body.innerHTML = '<p class="Waiting-text"></p>'
  const send = vi.spyOn(httpClient, 'sendHttpRequest').mockReturnValue(throwError(() => OFFLINE))
  // An empty name means that no page was open before: the epic then writes into the waiting text
  // and shows no toast.
  fail(new MissingScreens(), { name: '' })
  expect(document.body.textContent).toBe('default.server.unreached.message')
  // Each failure starts the wait of 5000 ms again. With tries that fail at once, they fall at 5,
  // 10, 15 and 20 s, and the good answer is met at 25 s.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(loadPageAnew).not.toHaveBeenCalled()
  send.mockReturnValue(of({}) as never)
  await vi.advanceTimersByTimeAsync(5000)
  expect(loadPageAnew).toHaveBeenCalledExactlyOnceWith('#/app.settings')
  expect(showI18nMessage).not.toHaveBeenCalled()
  vi.useRealTimers()
})
