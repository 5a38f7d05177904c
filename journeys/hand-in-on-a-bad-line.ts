/*
 * Follows photos chosen in a browser over a line that fails. Cuts on /storage and the offline
 * switch hold uploads back, while writes to the server's data change the requirement's status
 * behind the page's back. One photo comes after the approval and is refused. In the second part a
 * status waits for a photo that is lost when its tab closes, and a second tab of the same context
 * has to tell the member so.
 */
import type { Page } from 'playwright-core'
import { handIn, openPhotoTask, photosOf, tilesOf } from './field-photos'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { buttonOf, chooseEntry, hasStatus, press, setStatus } from './steps'

/** Longer than a list takes to hear of a change, in ms. */
const MOMENT = 3000

/** A browser keeps nothing once its page has gone. */
export const handInOnABadLine: Journey = {
  name: 'Choose photos in a browser on a bad line, keep one that comes too late, and lose another',
  provokes: [/ERR_/, /ajax error/, /onUploadComplete failed/],
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page, 'jonah.whitfield@example.com')
    await openPhotoTask({ page, open })
    await photosOf(page).click()
    await tilesOf(page, 'submitted').nth(1).waitFor()
    const choose = (...names: string[]) => handIn(page, buttonOf(page, 'Upload files'), ...names)

    // Enough cuts to outlast repeated tries. Once clearFaults ends them, the photos have to go out
    // without another press.
    server.addFault({ path: '/storage', isCut: true, times: 100 })
    await choose('north', 'east')
    await tilesOf(page, 'Not sent yet').nth(1).waitFor()
    server.clearFaults()
    await tilesOf(page, 'submitted').nth(3).waitFor()

    await tilesOf(page, 'submitted').last().getByRole('button').last().click()
    await chooseEntry(page, 'Delete File')
    await press(page, 'OK')
    await expectSoon(async () => (await tilesOf(page).count()) === 3, 'one photo less')
    // The count may be 3 just for a moment, so it is looked at again after a pause in which a
    // deleted photo could have come back.
    await page.waitForTimeout(MOMENT)
    expectSeen((await tilesOf(page).count()) === 3, 'that what was deleted stays away')

    await page.context().setOffline(true)
    await choose('south')
    await tilesOf(page, 'Not sent yet').waitFor()
    const requirement = server.idOf('file-requirements', 'Reading of the field meter')
    const status = `file-requirements/${requirement}/status`
    server.write({ [status]: 'approved' })
    await page.context().setOffline(false)
    const late = tilesOf(page, 'Reading of the field meter is already approved')
    await late.waitFor()

    // A close with runBeforeUnload does not wait for the page to go, and the question may come at
    // once, so listening starts first. Dismissing it keeps the page open, which the next steps
    // need.
    const [question] = await Promise.all([
      page.waitForEvent('dialog'),
      page.close({ runBeforeUnload: true }),
    ])
    await question.dismiss()
    await late.click()
    await chooseEntry(page, 'Delete')
    await press(page, 'OK')
    await late.waitFor({ state: 'detached' })

    // What is handed in with a photo does not go out without it, whatever else is open or comes later.
    const head = (tab: Page) => tab.locator('.detail:visible').last()
    server.write({ [status]: 'in_progress' })
    await hasStatus(head(page), 'In Progress')
    server.addFault({ path: '/storage', isCut: true, times: 100 })
    await choose('west')
    await setStatus(page, head(page), 'Submitted')
    await head(page).getByText('Waits on this device').waitFor()
    const other = await page.context().newPage()
    await other.goto(page.url())
    await head(other).getByText('Waits on this device').waitFor()
    await other.waitForTimeout(MOMENT)
    const lost = head(other).getByText('The page was closed before its files were sent')
    expectSeen(!(await lost.isVisible()), 'the photo safe while its page is open')
    // Without runBeforeUnload nothing is asked, and the page takes its unsent photo with it. Only
    // now may the other tab report the loss.
    await page.close()
    await lost.waitFor()
    expectSeen(server.read(status) === 'in_progress', 'no status without its photo')
    await press(other, 'Retry')
    await expectSoon(() => server.read(status) === 'submitted', 'what its member has decided')
  },
}
