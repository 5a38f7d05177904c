/*
 * Drives the login controller for invitations on a fake page and checks the mode it shows, the
 * calls it makes for the code and the actions it dispatches. `open` puts the state in place and
 * then builds the controller; `settle` lets pending promises finish and runs a digest before the
 * mode is read. The mocks are shared by all tests, so they are reset before each one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { InvitationLoginController } from './invitation-login-controller'
import { openPage } from './test-invitation'

const AccessCode = { $get: vi.fn(), requestNewCode: vi.fn() }
const names = { organizationName: 'Calder', inviterName: 'Ines' }

const open = (accessCode = 'code', slices = {}) => {
  const page = openPage()
  page.change(slices)
  const controller = new InvitationLoginController(
    page.$scope,
    { accessCode },
    page.store,
    AccessCode as never,
  )
  return { ...page, controller }
}

const SIGNED_IN = { auth: { data: { isAuthenticated: true } }, model: { user: {} } }

beforeEach(() => {
  vi.resetAllMocks()
  // Only `Date` is faked. `settle` waits on a real `setTimeout`, which would hang if the timers
  // were faked as well. With the clock at 0, an expiry time is also the time left.
  vi.useFakeTimers({ toFake: ['Date'], now: 0 })
})
afterEach(() => {
  vi.useRealTimers()
})

// 300_000 ms is exactly five minutes and already counts as run out; one millisecond more is
// enough. A record without `expires` is treated like an expired one, while a missing record has a
// mode of its own.
it.each([
  [null, 'NO_INVITE'],
  [{ expires: new Date(300_000) }, 'EXPIRED_CODE'],
  [{ expires: new Date(300_001), ...names }, 'VALID_CODE_NEED_AUTH'],
  [{}, 'EXPIRED_CODE'],
])('shows for the record %j the mode %s', async (record, mode) => {
  AccessCode.$get.mockResolvedValue(record)
  const { controller, settle } = open()
  expect(controller.props.mode).toBe('LOADING')
  await settle()
  const { organizationName = '', inviterName = '' } = { ...(record as Partial<typeof names>) }
  expect(controller.props).toMatchObject({ mode, organizationName, inviterName })
})

it('says when it cannot read the record', async () => {
  AccessCode.$get.mockRejectedValue(new Error('offline'))
  const { controller, settle } = open()
  await settle()
  expect(controller.props.mode).toBe('ERROR')
})

it('asks for a new code, again after a failure', async () => {
  // Fails once only: the second call falls through to the bare mock, whose `undefined` counts as
  // success.
  AccessCode.requestNewCode.mockRejectedValueOnce({ statusCode: 500 })
  const { controller, settle } = open()
  controller.props.requestNewCode()
  await settle()
  expect(controller.props.mode).toBe('REQUESTING_CODE_ERROR')
  controller.props.requestNewCode()
  await settle()
  expect(controller.props.mode).toBe('REQUESTING_CODE_SUCCESS')
})

it.each([
  ['code', 'invitation-respond'],
  ['', 'app.navigation-orgs-list'],
])('leads members with the code "%s" on to %s', (code, state) => {
  const { actions } = open(code, SIGNED_IN)
  expect(actions()).toEqual([state])
  expect(AccessCode.$get).not.toHaveBeenCalled()
})

it('asks those to sign in again whose session has run out', () => {
  const { actions } = open('code', { model: { user: {} } })
  expect(actions()).toEqual([])
  expect(AccessCode.$get).toHaveBeenCalledWith('code')
})

it('opens one form, which goes with the page', () => {
  const { controller, change, actions } = open()
  controller.props.signUp()
  const opened = ['@@auth/STATE_GO_POST_AUTH', '@@authModal/SHOW_MODAL']
  expect(actions()).toEqual(opened)
  // The fake store has no reducer, so the state that the dispatched actions would bring about is
  // pushed in by hand. With the form showing, `login` must add no action.
  change({ auth: { data: { isAuthenticated: false }, authModal: { isShowingModal: true } } })
  controller.props.login()
  expect(actions()).toEqual(opened)
  change({ router: { currentState: { name: 'login' } } })
  expect(actions()).toEqual([...opened, '@@authModal/HIDE_MODAL'])
})
