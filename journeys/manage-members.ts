/*
 * Follows a membership from invitation to removal, with the owner in one browser and Rosa in
 * another. The link in her mail joins the two: she signs up through it, and from then on what one
 * does has to show on the other's page. At the end sixty invitations are written straight to the
 * server to see whether the list can be scrolled to its last one.
 */
import type { Page } from 'playwright-core'
import { expectSoon, GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { routeIn, signUp } from './sign-up'
import { chooseEntry, ORGANIZATION, press } from './steps'

const ROSA = { email: 'rosa.diaz@example.com', firstName: 'Rosa', lastName: 'Diaz' }

/**
 * Matches the text anywhere in a row, so one name can find both a member and their invitation;
 * hence the first() below.
 */
const rowOf = (page: Page, text: string) => page.locator('.item', { hasText: text })
const cardOf = (page: Page, name: string) => page.locator('.card', { hasText: name })

const openOptions = async (page: Page, entry: string) => {
  await cardOf(page, ORGANIZATION).getByRole('button', { name: 'Options' }).click()
  await chooseEntry(page, entry)
}

/** An owner and the one whom she invites, each in a browser of their own. */
export const manageMembers: Journey = {
  name: 'Invite somebody, give them another role and let them go',
  provokes: GONE,
  async walk({ page, open, openElsewhere, server }) {
    await open('/app/organizations')
    await logIn(page)
    await openOptions(page, 'Manage Members')
    await press(page, 'Add')
    await page.getByPlaceholder('Address to').fill('Rosa')
    await page.getByPlaceholder('A valid email address').fill(ROSA.email)
    await page.keyboard.press('Enter')
    await page.getByText('Sending invite to Rosa').waitFor()

    await rowOf(page, `${ROSA.email} - Invitation Sent`).getByTitle('Edit').click()
    await page.getByPlaceholder('Address to').fill('Rosa Diaz')
    await press(page, 'Save')
    await rowOf(page, 'Rosa Diaz').getByTitle('Resend').click()
    // One letter from the invitation and one from "Resend" make 2.
    await expectSoon(() => server.mailTo(ROSA.email).length === 2, 'a second letter')
    await page.getByText('Sending invite to Rosa Diaz').waitFor()

    // Takes the first letter, so its link has to work although the invitation was edited and sent
    // again since.
    const elsewhere = await openElsewhere(routeIn(server.mailTo(ROSA.email)[0]))
    await (await signUp(elsewhere, ROSA)).click()
    await elsewhere.getByText('Go to Explore').click()
    await cardOf(elsewhere, ORGANIZATION).waitFor()

    await rowOf(page, `${ROSA.email} - Invitation Accepted`).waitFor()
    // A locator searches anew at each use, so this one still serves after the page has been left
    // and opened again.
    const rosa = rowOf(page, 'Rosa Diaz').first()
    await rosa.getByRole('button', { name: 'User' }).first().click()
    await page.locator('ion-popover').getByText('Power User').click()
    await press(page, 'OK')
    // The new role may show while it is still being saved; the row counts only when it is no
    // longer busy.
    await rosa.locator('[aria-busy=false]', { hasText: 'Power User' }).waitFor()

    await open('/app/organizations')
    await openOptions(page, 'Edit Organization')
    await page.getByRole('combobox').click()
    await page.locator('.DropdownList__backdrop').getByPlaceholder('Search').fill('rosa')
    await page.getByRole('option').getByText('Rosa Diaz').click()
    await press(page, 'Save')
    await cardOf(page, ORGANIZATION).getByText('Rosa Diaz').waitFor()

    await openOptions(page, 'Manage Members')
    await rosa.getByTitle('Remove User').first().click()
    await press(page, 'OK')
    await cardOf(elsewhere, ORGANIZATION).waitFor({ state: 'detached' })
    // Her name stood in two rows, as member and as invitation, and the second remains.
    await expectSoon(
      async () => (await rowOf(page, 'Rosa Diaz').count()) === 1,
      'of her the old invitation alone',
    )

    // Serves as a pattern: each guest is a copy of it with a name of their own, under its key with
    // 0 to 59 appended.
    const [id, invite] = Object.entries(server.read('organization-invites') as object)[0] ?? []
    const guests = Array.from({ length: 60 }, (_, index) => `Guest ${index}`)
    server.write(
      Object.fromEntries(
        guests.map((inviteeName, index) => [
          `organization-invites/${id}${index}`,
          { ...invite, inviteeName },
        ]),
      ),
    )
    // The wheel turns what lies under the mouse, so the mouse has to be over the list first.
    await rowOf(page, 'Guest 0').hover()
    // Scrolls again at each try, so a list that grows as it is scrolled is followed to its end.
    await expectSoon(async () => {
      await page.mouse.wheel(0, 2000)
      return (await rowOf(page, 'Guest 59').count()) > 0
    }, 'the last guest')
  },
}
