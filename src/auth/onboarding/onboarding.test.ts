/*
 * Tests the profile writer and the invitation wizard without starting the app, with small stubs
 * for the database, the store and the kept wizard state.
 */
import { expect, it, vi } from 'vitest'
import { WizardManagerService } from '~/core-utilities/wizards'
import type { Services } from '~/platform/services'
import { buildUserProfileService } from './user-profile-service'
import { OrgInviteWizard } from './wizards'

const set = vi.fn(async (_path: unknown, _record: object) => {})
/**
 * The native Promise is enough as $q, since the service calls nothing but resolve on it.
 * References are joined paths here, which lets a result be compared with 'users/u1'.
 */
const profiles = buildUserProfileService(
  { set, firebaseRef: (path: string[]) => path.join('/') } as never as Services['FirebaseUtil'],
  Promise as never as Services['$q'],
)

it('writes the profile of someone who signed in by another service', async () => {
  const orlinNet = { displayName: 'Ann', cachedUserProfile: { given_name: 'Ann', family_name: '' } }
  const user = { uid: 'u1', provider: 'orlinNet', orlinNet }
  expect(await profiles.createSocialProfile(user)).toBe('users/u1')
  expect(set.mock.lastCall?.[1]).toMatchObject({
    displayName: 'Ann',
    firstName: 'Ann',
    lastName: null,
    email: null,
    picture: null,
    publicAttrs: { email: false, picture: true },
  })
})

// The first missing property in the order id, email, displayName is the one reported. Email counts
// only for the provider 'password', so the last row, which has no provider, fails on displayName.
it.each([
  [{}, 'id'],
  [{ id: 'u1', provider: 'password' }, 'email'],
  [{ id: 'u1', email: 'a@example.com' }, 'displayName'],
])('refuses a profile that lacks something: %j', async (profile, name) => {
  const creating = profiles.createProfile(profile as Parameters<typeof profiles.createProfile>[0])
  await expect(creating).rejects.toThrow(`Expected profile.${name} to exist!`)
})

it('leads an invited person back to the latest invitation, and one without a code to the sign-in', () => {
  const dispatch = vi.fn()
  let currentParams: object = { accessCode: 'c1' }
  const getState = () => ({ router: { currentParams } })
  const wizard = new OrgInviteWizard({ getState, dispatch } as never as Services['$ngRedux'])
  const stored = new Map<string, unknown>()
  const keep = { get: (key: string) => stored.get(key) ?? null, set: stored.set.bind(stored) }
  const manager = new WizardManagerService({ get: () => wizard } as never, vi.fn(), keep as never)
  const start = () => {
    manager.start('OrgInviteWizard')
    return (stored.get('WIZARD_STATE') as { resumePoint?: object } | null)?.resumePoint
  }
  // The wizard returns its parameters as params, while the stored resume point has them under
  // prms.
  const pointTo = (accessCode: string) => ({ name: 'invitation-login', prms: { accessCode } })
  expect(start()).toEqual(pointTo('c1'))
  // A code left in the manager's state would win over the one in the router, so the first flow is
  // ended before 'c2' is tried.
  manager.destroy()
  currentParams = { accessCode: 'c2' }
  expect(start()).toEqual(pointTo('c2'))
  manager.destroy()

  expect(dispatch).not.toHaveBeenCalled()
  currentParams = {}
  expect(start()).toBeUndefined()
  // Without a code the wizard ends itself and sends the person to the sign-in with a single
  // dispatch.
  expect([dispatch.mock.calls.length, manager.inWizard()]).toEqual([1, false])
})
