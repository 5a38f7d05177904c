/*
 * Checks for each status which text appears, whether the invitation is named, and where the first
 * button leads. Every case begins with the loading view and empty names and then moves to its
 * status, as when the answer arrives later.
 */
import { expect, it, vi } from 'vitest'
import type { InviteLoginStatus } from '~/auth/enums'
import { click, find, openPage } from '~/core-components/test-components'
import { InvitationLoginView } from './invitation-login'

const page = openPage()

const INVITED = 'You have been invited to join the organization Calder & Sons by Ines.'

// The last row forces in a status that the type doesn't know, to show that it ends in the general
// error with a way to log in.
it.each<[InviteLoginStatus, boolean, string, string]>([
  ['VALID_CODE_NEED_AUTH', true, 'New User?', 'signUp'],
  ['EXPIRED_CODE', true, 'Request New Code', 'requestNewCode'],
  ['REQUESTING_CODE', true, 'Requesting', 'requestNewCode'],
  ['REQUESTING_CODE_SUCCESS', true, 'please check your email', 'goToLogin'],
  ['REQUESTING_CODE_ERROR', true, 'Failed to request a new invite code', 'goToLogin'],
  ['NO_INVITE', false, 'please contact the person that invited you', 'goToLogin'],
  ['NO_CODE', false, 'Invite code is invalid or does not exist.', 'goToLogin'],
  ['ERROR', false, 'An unexpected error occurred.', 'goToLogin'],
  ['NEWER_MODE' as never, false, 'An unexpected error occurred.', 'goToLogin'],
])('%s: says what there is to know, and leads on', async (mode, isInvited, text, way) => {
  const ways = { signUp: vi.fn(), login: vi.fn(), goToLogin: vi.fn(), requestNewCode: vi.fn() }
  const names = { organizationName: 'Calder & Sons', inviterName: 'Ines' }
  await page.draw(
    <InvitationLoginView {...ways} organizationName="" inviterName="" mode="LOADING" />,
  )
  await page.draw(<InvitationLoginView {...ways} {...names} mode={mode} />)
  expect(document.body.textContent).toContain(text)
  expect(document.body.textContent?.includes(INVITED)).toBe(isInvited)
  // This is the first button in the page; with VALID_CODE_NEED_AUTH there are two, and signing up
  // comes first.
  await click(find('button'))
  // Leaves the callbacks that were called, so any other one being called as well would fail.
  expect(Object.entries(ways).filter(([, { mock }]) => mock.calls.length)).toEqual([
    [way, expect.anything()],
  ])
})
