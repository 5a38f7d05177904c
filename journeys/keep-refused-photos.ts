/*
 * Takes photos on a phone while the server fails the call that adds a file to its requirement, and
 * follows them by counting tiles. After 408 and 429 a photo still gets through without its member;
 * after 401 and 403 it stays as failed until they retry or delete it. A last one, refused with
 * 404, is deleted from the pending uploads.
 */
import { openPhotoTask, photosOf, tilesOf } from './field-photos'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { becomePhone } from './phone'
import { buttonOf, chooseEntry, press } from './steps'

/** The server stores each photo, and then does not take it into its requirement. */
export const keepRefusedPhotos: Journey = {
  name: 'Keep photos that the server refuses, until their member decides',
  provokes: [/A fault that was asked for/],
  async walk({ page, open, server }) {
    await becomePhone(page, server.url)
    await open('/app/organizations')
    await logIn(page, 'jonah.whitfield@example.com')
    await openPhotoTask({ page, open })
    await photosOf(page).click()
    // Two photos are there from the start. As nth counts from 0, nth(2) below waits for the third.
    await tilesOf(page, 'submitted').nth(1).waitFor()

    // The fault has to be in place before the camera is opened, or the photo could get through.
    const shoot = async (status: number) => {
      server.addFault({ path: 'queue/requirements/files/add-file', status })
      await buttonOf(page, 'Open camera').click()
    }
    await shoot(408)
    await tilesOf(page, 'submitted').nth(2).waitFor()
    await shoot(429)
    await tilesOf(page, 'submitted').nth(3).waitFor()

    await shoot(401)
    await tilesOf(page, 'Failed').waitFor()
    await shoot(403)
    await tilesOf(page, 'Failed').nth(1).waitFor()
    await page.reload()
    await tilesOf(page, 'Failed').nth(1).waitFor()

    await tilesOf(page, 'You do not have permission to do this').first().click()
    await chooseEntry(page, 'Retry')
    await tilesOf(page, 'submitted').nth(4).waitFor()
    // The retried photo is submitted by now, so one failed tile is left and the click is
    // unambiguous.
    await tilesOf(page, 'Failed').click()
    await chooseEntry(page, 'Delete')
    await press(page, 'OK')
    await tilesOf(page, 'Failed').waitFor({ state: 'detached' })
    // Two from the start, two after 408 and 429, and the retried one make 5; the sixth was
    // deleted.
    await expectSoon(
      async () => (await tilesOf(page).count()) === 5,
      'every photo that was not deleted',
    )

    // Where the office has deleted what was asked for, the photo is left in one place only.
    await shoot(404)
    await open('/app/settings/pending-uploads')
    await page.getByText('This no longer exists').filter({ visible: true }).first().click()
    await chooseEntry(page, 'Delete')
    await press(page, 'OK')
    await page.getByText('What waits to be sent appears here.').waitFor()
  },
}
