/*
 * Runs one sign-in action, whose payload holds a password and a class instance, through the
 * console logger and through the settings handed to the browser extension. Both must hide the
 * password, and the logger must still hand the action on.
 */
import { expect, it, vi } from 'vitest'
import { actionLogger } from './action-logger'
import { findDeveloperTools } from './developer-tools'

const logIn = {
  type: '@@loginUser/SEND_REQUEST',
  payload: { email: 'a@b.c', password: 'pa55', evt: new (class Scope {})() },
}

it('shows every action without its secrets, and passes it on unchanged', () => {
  for (const method of ['groupCollapsed', 'groupEnd'] as const)
    vi.spyOn(console, method).mockImplementation(() => {})
  const info = vi.spyOn(console, 'info').mockImplementation(() => {})
  const next = vi.fn()
  actionLogger({} as never)(next)(logIn)
  expect(next).toHaveBeenCalledWith(logIn)
  // The logged payload is a getter that masks when read. The round trip through JSON reads it and
  // leaves plain data to compare.
  expect(JSON.parse(JSON.stringify(info.mock.calls[0]?.[0]))).toEqual({
    type: logIn.type,
    payload: { email: 'a@b.c', password: '[hidden]', evt: '[Scope]' },
  })
})

it('shows the store to the developer tools, where there are any, without secrets', () => {
  // Comes before the global is stubbed; the function looks it up at each call.
  expect(findDeveloperTools()).toEqual([])
  const connect = vi.fn()
  vi.stubGlobal('__REDUX_DEVTOOLS_EXTENSION__', connect)
  findDeveloperTools()
  const { actionSanitizer, stateSanitizer } = connect.mock.calls[0]?.[0] ?? {}
  expect(JSON.stringify(actionSanitizer(logIn))).not.toContain('pa55')
  expect(stateSanitizer({ auth: { data: { apiToken: 'secret' } }, n: 1 })).toMatchObject({
    auth: { data: { apiToken: '[hidden]' } },
    n: 1,
  })
})
