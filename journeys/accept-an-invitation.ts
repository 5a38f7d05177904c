/*
 * Plays an invited person who first opens a damaged link, then signs up through the right one,
 * joins, and opens the link once more as a member.
 */
import { SAMPLE_INVITEE } from '../services/sample-data'
import type { Journey } from './journey'
import { seeMember } from './log-in'
import { routeIn, signUp } from './sign-up'

const MEMBER = { email: SAMPLE_INVITEE.inviteeEmail, firstName: 'Noor', lastName: 'Haddad' }

/** From the letter to the membership, by someone who had no account. */
export const acceptAnInvitation: Journey = {
  name: 'Follow an invitation, sign up and join the organization',
  async walk({ page, open, openElsewhere, server }) {
    // The route comes from the first letter to this address, so the invitation must have been sent
    // before the walk starts.
    const route = routeIn(server.mailTo(SAMPLE_INVITEE.inviteeEmail)[0])

    // A link copied with the full stop behind it.
    const elsewhere = await openElsewhere(`${route}.`)
    await elsewhere.getByText('Invite code is invalid or does not exist.').waitFor()
    await elsewhere.getByText('Go to Login').click()
    await elsewhere.locator('.AuthForm').waitFor()

    await open(route)
    await page.getByText('organization Calder Valley Field Services by Ines Okafor').waitFor()
    const accept = await signUp(page, MEMBER)
    // The invitation has to outlast a fresh start of the page between signing up and accepting.
    await page.reload()
    await accept.click()
    await page.getByText('Go to Explore').click()
    await page.locator('.MainMenu').waitFor()

    // The spent link must now lead home instead of offering to join again.
    await open(route)
    await page.getByText('You are already a member of this organization.').waitFor()
    await page.getByText('Go home').click()
    await seeMember(page, 'Noor Haddad')
  },
}
