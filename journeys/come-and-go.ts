/*
 * Logs a member in, after one refused attempt, and follows what the browser keeps of the member
 * through a reload and a logout. The stored state, IndexedDB included, is read as one JSON text
 * and searched for traces. Only when nothing is left does a second member log in on the same page.
 */
import type { Page } from 'playwright-core'
import { expectSoon, GONE, type Journey } from './journey'
import { logIn, logOut, seeMember } from './log-in'
import { titled } from './steps'

/** All that the app keeps on the device, as one text. */
const readDevice = async (page: Page) =>
  JSON.stringify(await page.context().storageState({ indexedDB: true }))

/** Two members, one after the other, on one device. */
export const comeAndGo: Journey = {
  name: 'Log in, stay, log out and leave nothing to the next member',
  provokes: GONE,
  async walk({ page, open }) {
    // The address of an inner page is opened before anybody is logged in; after the login the
    // member must land on it.
    await open('/app/settings')
    await page.locator('input[type=email]').fill('ines.okafor@example.com')
    await page.locator('input[type=password]').fill('guessed')
    await page.keyboard.press('Enter')
    await page.getByRole('alert').getByText('Wrong email or password.').waitFor()
    await logIn(page)
    await titled(page, 'Settings')

    await page.reload()
    await page.getByText('Log Out').waitFor()
    // That the records do get onto the device has to be seen first, or finding none of them after
    // the logout would prove nothing.
    await expectSoon(
      async () => (await readDevice(page)).includes('Ines'),
      "the member's records on the device",
    )

    await logOut({ page, open })
    await page.locator('input[type=email]').waitFor()
    // Besides the member's first name, the search is for "eyJ", with which JSON Web Tokens begin.
    await expectSoon(
      async () => !/Ines|eyJ/.test(await readDevice(page)),
      'nothing of the member on the device',
    )

    await logIn(page, 'tomas.berg@example.com')
    await seeMember(page, 'Tomas Berg')
  },
}
