/*
 * Leaves a paused task and a photo unsent on a phone without a network, then ends the session and
 * lets a colleague log in. The colleague must see none of the waiting uploads. When the first
 * member is back, the pause is still there and the photo can be sent. Network, clock and token
 * fault are changed in a fixed order, so that the session ends before anything has gone out.
 */
import type { Page } from 'playwright-core'
import { openPhotoTask, photosOf, tilesOf } from './field-photos'
import { expectSeen, GONE, type Journey } from './journey'
import { logIn, logOut } from './log-in'
import { becomePhone, LOST_NETWORK } from './phone'
import { buttonOf, press } from './steps'

const HOUR = 3600
const JONAH = 'jonah.whitfield@example.com'

const uploadsOf = (page: Page) => page.locator('.pending-upload-left:visible')

/** The phone's menu is closed, and names its member all the same. */
const meetMember = (page: Page, name: string) =>
  page.locator('.MainMenu__header__name', { hasText: name }).waitFor({ state: 'attached' })

/** A session runs out while photos and a time wait, and a colleague uses the phone meanwhile. */
export const shareAPhone: Journey = {
  name: 'Share a phone, which keeps for each member what could not be sent',
  provokes: [...LOST_NETWORK, ...GONE, /onAuthError/],
  async walk({ page, open, server }) {
    await page.clock.install()
    server.setTokenLifetime(HOUR)
    // Must come before the app is opened: it sets up the routes that serve the app's files and the
    // phone's plugins.
    const phone = await becomePhone(page, server.url)
    await open('/app/organizations')
    await logIn(page, JONAH)
    await openPhotoTask({ page, open })
    await photosOf(page).waitFor()

    await phone.setOnline(false)
    await press(page, 'Pause')
    await buttonOf(page, 'Resume').waitFor()
    await photosOf(page).click()
    await page.getByText('Min. files').waitFor()
    await buttonOf(page, 'Open camera').click()
    await tilesOf(page, 'Pending Upload').waitFor()
    await page.waitForTimeout(1000)

    // Set while the phone is still offline, so that the first requests for a token after its
    // return are refused. The clock moves two hours, twice the lifetime of a token.
    server.addFault({ path: '/api/auth/token', status: 401, times: 9 })
    await page.clock.fastForward(2 * HOUR * 1000)
    await phone.setOnline(true)
    // The photo has to outlast this: the phone's files are kept in a database and read back when
    // the page starts.
    await page.reload()
    await page.locator('.AuthForm').waitFor()
    server.clearFaults()
    server.setTokenLifetime(24 * HOUR)

    await logIn(page, 'tomas.berg@example.com')
    await meetMember(page, 'Tomas Berg')
    await open('/app/settings/pending-uploads')
    // `count` does not wait, so without this a page not yet drawn would pass with zero uploads.
    await buttonOf(page, 'Retry').waitFor()
    expectSeen((await uploadsOf(page).count()) === 0, 'no uploads of a colleague')
    await logOut({ page, open })

    await logIn(page, JONAH)
    await meetMember(page, 'Jonah Whitfield')
    await openPhotoTask({ page, open })
    await buttonOf(page, 'Resume').waitFor()
    await photosOf(page).click()
    // Two photos were there before; the third tile, below, is the one taken offline.
    await tilesOf(page, 'submitted').nth(1).waitFor()
    await press(page, 'Retry Uploads')
    await tilesOf(page, 'submitted').nth(2).waitFor()
  },
}
