/*
 * Ends sessions in several ways and checks who can go on from there. A member whose tokens ran out
 * logs in again and finds a half-filled form as it was; a different member can log in after such
 * an end too. An invitation's login form can be closed and login reached by its own address. Last,
 * a renewed password ends the session, and again the form must keep its entry.
 */
import type { Page } from 'playwright-core'
import { SAMPLE_INVITEE } from '../services/sample-data'
import { expectSeen, type Journey } from './journey'
import { logIn, seeMember } from './log-in'

const HOUR = 3600
const NAME = 'Peak Repairs'
const TOMAS = 'tomas.berg@example.com'

/** Begins what only this page holds. */
const beginOrganization = async (page: Page) => {
  await page.locator('.CreateCard_placeholder').click()
  const name = page.getByLabel('Name')
  await name.fill(NAME)
  await name.blur()
  // A locator finds its element anew at each use, so the caller can read the field after the login
  // form has come and gone.
  return name
}

/** Lets the tokens of the page's member run out. */
const expire = async (page: Page) => {
  await page.clock.fastForward(HOUR * 1000)
  await page.locator('.AuthForm').getByText('Please log in again.').waitFor()
}

/** Where a session has run out: its member goes on, and nobody else comes to their pages. */
export const signInAgain: Journey = {
  name: 'Sign in again where a session has run out',
  // The server gives the old session nothing new.
  provokes: [/status of 400 .*\/securetoken/],
  async walk({ page, open, openElsewhere, server }) {
    await page.clock.install()
    server.setTokenLifetime(HOUR)
    await open()
    await logIn(page)
    await open('/app/organizations')
    const name = await beginOrganization(page)
    await expire(page)
    // Moves through the history while logged out; the entry must survive this as well.
    await page.goBack()
    await open('/app/settings')
    await page.goBack()
    // The lifetime is still an hour here, which lets `expire` work a second time below. It is
    // raised after that, before the next login.
    await logIn(page)
    await page.locator('.AuthForm').waitFor({ state: 'detached' })
    expectSeen((await name.inputValue()) === NAME, 'what was begun before the session ran out')
    await page.getByText('Save').click()
    await page.locator('.CreateCard_placeholder').waitFor()
    await page.getByText(NAME).waitFor()

    await open('/app/settings')
    await page.getByText('Log Out').waitFor()
    await expire(page)
    server.setTokenLifetime(24 * HOUR)
    await page.goBack()
    await logIn(page, TOMAS)
    await seeMember(page, 'Tomas Berg')

    const [letter = ''] = server.mailTo(SAMPLE_INVITEE.inviteeEmail)
    // Keeps what follows the `#`, the route within the app: a link ending in `#/join/7` would give
    // `/join/7`.
    const elsewhere = await openElsewhere(letter.split('#')[1])
    await elsewhere.getByRole('button', { name: 'Log In' }).click()
    await elsewhere.locator('.AuthForm__close').click()
    await elsewhere.locator('.AuthForm').waitFor({ state: 'detached' })
    await elsewhere.goto(`${server.url}/#/login`)
    await logIn(elsewhere, TOMAS)
    await seeMember(elsewhere, 'Tomas Berg')

    await open('/app/organizations')
    // Begun before the password changes, so that there is something to lose when the session ends.
    const begun = await beginOrganization(page)
    // It ends all sessions but its own.
    const { password } = await server.renewPassword(TOMAS)
    await page.locator('.AuthForm').waitFor()
    // Uses the password the server has just handed out, as the earlier logins relied on the former
    // one.
    await logIn(page, TOMAS, password)
    await page.locator('.AuthForm').waitFor({ state: 'detached' })
    expectSeen((await begun.inputValue()) === NAME, 'what was begun before the new password')
    await page.getByText('Save').click()
    await page.getByText(NAME).waitFor()
  },
}
