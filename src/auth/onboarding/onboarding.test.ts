import { expect, it, vi } from 'vitest'
import type { Services } from '~/platform/services'
import { buildUserProfileService } from './user-profile-service'
import { OrgInviteWizard } from './wizards'

const set = vi.fn(async (_path: unknown, _record: object) => {})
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

it.each([
  [{}, 'id'],
  [{ id: 'u1', provider: 'password' }, 'email'],
  [{ id: 'u1', email: 'a@example.com' }, 'displayName'],
])('refuses a profile that lacks something: %j', async (profile, name) => {
  const creating = profiles.createProfile(profile as Parameters<typeof profiles.createProfile>[0])
  await expect(creating).rejects.toThrow(`Expected profile.${name} to exist!`)
})

it('leads an invited person back to the invitation, and one without a code to the sign-in', () => {
  const dispatch = vi.fn()
  const start = (stored: string | null, currentParams: object) => {
    const getState = () => ({ router: { currentParams } })
    const wizard = new OrgInviteWizard({ getState, dispatch } as never as Services['$ngRedux'])
    const manager = { $$getState: () => stored, $$update: vi.fn(), destroy: vi.fn() }
    wizard.start(manager)
    return { manager, resumePoint: wizard.getResumePoint() }
  }
  const { manager, resumePoint } = start(null, { accessCode: 'c1' })
  expect(manager.$$update).toHaveBeenCalledWith({ accessCode: 'c1' })
  expect(resumePoint).toEqual({ name: 'invitation-login', params: { accessCode: 'c1' } })
  expect(start('c2', { accessCode: 'c1' }).resumePoint?.params).toEqual({ accessCode: 'c2' })

  expect(dispatch).not.toHaveBeenCalled()
  expect(start(null, {}).manager.destroy).toHaveBeenCalled()
  expect(dispatch).toHaveBeenCalledOnce()
})
