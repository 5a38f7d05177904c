/*
 * Leaves one unsent photo in each of two tabs, lets the session end, and has a colleague log in
 * and out in the same browser. When the first member returns, both photos must be submitted. The
 * storage fault keeps them unsent until the session is over, and is lifted before anyone logs in
 * again.
 */
import { handIn, openPhotoTask, photosOf, tilesOf } from './field-photos'
import { GONE, type Journey } from './journey'
import { logIn, logOut, seeMember } from './log-in'
import { buttonOf } from './steps'

const HOUR = 3600
const JONAH = 'jonah.whitfield@example.com'

/** The browser goes to a colleague while its two tabs are the only place that has the photos. */
export const shareABrowser: Journey = {
  name: 'Share a browser, which keeps photos for the member who chose them',
  provokes: [...GONE, /ERR_/, /ajax error/, /upload failed/],
  async walk({ page, open, server }) {
    // Comes before the app is opened, so that its timers run on this clock. The clock belongs to
    // the whole context, the second tab included.
    await page.clock.install()
    server.setTokenLifetime(HOUR)
    await open('/app/organizations')
    await logIn(page, JONAH)
    await openPhotoTask({ page, open })
    await photosOf(page).click()
    await tilesOf(page, 'submitted').nth(1).waitFor()
    const other = await page.context().newPage()
    await other.goto(page.url())
    await tilesOf(other, 'submitted').nth(1).waitFor()
    server.addFault({ path: '/storage', isCut: true, times: 1000 })
    for (const [tab, photo] of [
      [page, 'north'],
      [other, 'east'],
    ] as const) {
      await handIn(tab, buttonOf(tab, 'Upload files'), photo)
      await tilesOf(tab, 'Not sent yet').waitFor()
    }

    // Token lifetimes are set in seconds, the clock in milliseconds.
    await page.clock.fastForward(HOUR * 1000)
    await page.locator('.AuthForm').waitFor()
    server.clearFaults()
    server.setTokenLifetime(24 * HOUR)
    await logIn(page, 'tomas.berg@example.com')
    await seeMember(page, 'Tomas Berg')
    await logOut({ page, open })

    await logIn(page, JONAH)
    await seeMember(page, 'Jonah Whitfield')
    await openPhotoTask({ page, open })
    await photosOf(page).click()
    // `nth` counts from zero: the fourth tile stands for the two photos from before and one from
    // each tab.
    await tilesOf(page, 'submitted').nth(3).waitFor()
  },
}
