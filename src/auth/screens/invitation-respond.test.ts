/*
 * Runs the controller that takes the answer to an invitation against mocked records, and checks
 * the mode it ends in and where it leads. Before each test the mocks describe an invitation that
 * can be answered, and a test then spoils one part of it. `open` returns only after the first
 * lookup has been shown, so a mock changed before it affects that lookup, and one changed after it
 * affects just what follows.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { InvitationRespondController } from './invitation-respond-controller'
import { inMinutes, openPage } from './test-invitation'

const AccessCode = { $get: vi.fn() }
const UserInvite = { $get: vi.fn() }
/**
 * Gets no default in `beforeEach`: a reset mock gives `undefined`, which counts as not being a
 * member.
 */
const isMemberOfOrg = vi.fn()
const code = {
  organizationName: 'Calder',
  expires: inMinutes(60),
  associateUser: vi.fn(),
  requestNewCode: vi.fn(),
}
/**
 * Shared by the tests. Resetting mocks does not restore plain fields, so a test that needs other
 * values spreads this into a copy.
 */
const userInvite = {
  organization: { id: 'o1', collection: 'organizations' },
  status: 'pending',
  // A plain function, since `resetAllMocks` would wipe a return value set on a mock.
  $isGone: () => false,
  accept: vi.fn(),
  reject: vi.fn(),
}

const open = async (accessCode = 'code') => {
  const page = openPage()
  // The fake page starts at `invitation-login`. The controller goes on after an answer only in its
  // own view, so without this no answer would lead anywhere.
  page.change({ router: { currentState: { name: 'invitation-respond' } } })
  const controller = new InvitationRespondController(
    page.$scope,
    { accessCode },
    page.store,
    { isMemberOfOrg } as never,
    AccessCode as never,
    UserInvite as never,
  )
  // Waits for a timer, by which time the chained awaits on the mocks are through, and then digests
  // from the root scope, which flushes what `show` queued with `$applyAsync`.
  await page.settle()
  return { ...page, controller }
}

beforeEach(() => {
  vi.resetAllMocks()
  AccessCode.$get.mockResolvedValue(code)
  UserInvite.$get.mockResolvedValue(userInvite)
  code.associateUser.mockResolvedValue({ inviteId: 'i1' })
})

describe('an invitation', () => {
  // Each row changes one step of the lookup and leaves the rest as `beforeEach` set it. `prepare`
  // has to run before `open`, which starts the lookup.
  it.each([
    ['valid-code', () => {}],
    ['already-member', () => isMemberOfOrg.mockResolvedValue(true)],
    ['no-invite', () => AccessCode.$get.mockResolvedValue(null)],
    ['no-invite', () => UserInvite.$get.mockResolvedValue(null)],
    ['no-invite', () => UserInvite.$get.mockResolvedValue({ ...userInvite, organization: null })],
    ['no-invite', () => UserInvite.$get.mockResolvedValue({ ...userInvite, status: 'rejected' })],
    ['error', () => code.associateUser.mockRejectedValue(new Error('Authentication Expired'))],
  ])('shows as "%s"', async (mode, prepare) => {
    prepare()
    expect((await open()).controller.mode).toBe(mode)
  })

  it('is not tied to the member without a code, or with one that has run out', async () => {
    expect((await open('')).controller.mode).toBe('no-code')
    // Four minutes are left, less than the five that a code needs, so it counts as run out before
    // its time has passed.
    AccessCode.$get.mockResolvedValue({ ...code, expires: inMinutes(4) })
    expect((await open()).controller.mode).toBe('expired-code')
    expect(code.associateUser).not.toHaveBeenCalled()
  })

  it.each([
    ['resent-invite', () => {}],
    ['no-invite', () => code.requestNewCode.mockRejectedValue({ statusCode: 404 })],
    ['error', () => code.requestNewCode.mockRejectedValue(new Error('offline'))],
  ])('that has run out becomes "%s" once it was asked for again', async (mode, prepare) => {
    prepare()
    AccessCode.$get.mockResolvedValue({ ...code, expires: inMinutes(4) })
    const { controller, settle } = await open()
    controller.action?.()
    await settle()
    expect(controller.mode).toBe(mode)
  })
})

it.each([
  ['cancelled', { status: 'cancelled' }],
  ['deleted', { $isGone: () => true }],
])(
  'an invitation that is %s while it is on the screen cannot be answered',
  async (_how, change) => {
    // A copy that the test changes after it was shown. The controller holds this very object, and
    // the digest in `settle` makes its watch look again.
    const shown = { ...userInvite }
    UserInvite.$get.mockResolvedValue(shown)
    const { controller, settle } = await open()
    expect(controller.mode).toBe('valid-code')
    Object.assign(shown, change)
    await settle()
    expect(controller.mode).toBe('no-invite')
  },
)

describe('the answer', () => {
  const ACCEPTED = 'setup-complete-org-invite-accepted'

  it.each([
    [{ statusCode: 200, organizationId: 'o1' }, ['@@app-model/SELECTED_ORGANIZATION', ACCEPTED]],
    [{ statusCode: 200 }, [ACCEPTED]],
    [{ statusCode: 500 }, []],
  ])('to an acceptance, %j, leads to %j', async (reply, expected) => {
    userInvite.accept.mockResolvedValue(reply)
    const { controller, actions, settle } = await open()
    controller.accept()
    // Set before the first await in `answer`, so it can be checked without settling.
    expect(controller.isWorking).toBe(true)
    await settle()
    expect(actions()).toEqual(expected)
    // After a success nothing calls `show`, so the mode stays as it was while the page leads on.
    expect(controller.mode).toBe(expected.length ? 'valid-code' : 'error')
  })

  it('that could not be sent is not taken for one', async () => {
    userInvite.reject.mockRejectedValue({ message: 'No connection detected.' })
    const { controller, actions, settle } = await open()
    controller.reject()
    await settle()
    expect([controller.mode, actions()]).toEqual(['error', []])
  })

  it('to an invitation that was withdrawn meanwhile leads to the reason', async () => {
    userInvite.accept.mockRejectedValue({ statusCode: 404 })
    const { controller, settle } = await open()
    // Set after the first lookup, so only the second one, which the 404 sets off, finds the
    // invitation cancelled.
    UserInvite.$get.mockResolvedValue({ ...userInvite, status: 'cancelled' })
    controller.accept()
    await settle()
    expect(controller.mode).toBe('no-invite')
  })

  it('ends the code, and not the name in the question', async () => {
    const invite = { ...code }
    AccessCode.$get.mockResolvedValue(invite)
    const { controller } = await open()
    // Empties the record that the controller still holds; the name survives because `show` copied
    // it.
    invite.organizationName = ''
    expect(controller.organizationName).toBe('Calder')
  })

  it('leaves a member alone who has gone elsewhere meanwhile', async () => {
    const { controller, change, actions, settle } = await open()
    controller.reject()
    // Happens after the answer is sent but before its reply is handled, so `answer` finds another
    // view and dispatches nothing.
    change({ router: { currentState: { name: 'app.user-home' } } })
    await settle()
    expect(actions()).toEqual([])
  })
})
