/*
 * Checks that photos and a status chosen without a network survive a restart of the app and reach
 * the server. The first part visits the pages while the network is there, since the same pages
 * have to open later without it. Then photos are taken offline, the app is loaded anew, and the
 * waiting photos go out when the network returns. The last part cuts off a status change in the
 * middle of its request and follows that through a restart as well.
 */
import type { Page } from 'playwright-core'
import type { PluginGlobals } from '../src/platform/phone-bridge/cordova-bridge'
import type { PhoneFile } from '../src/platform/phone-bridge/files'
import { openPhotoTask, photosOf, tilesOf } from './field-photos'
import { expectSoon, type Journey, type Visit } from './journey'
import { logIn } from './log-in'
import { becomePhone, LOST_NETWORK } from './phone'
import { buttonOf, press } from './steps'

/** In ms: longer than somebody needs to switch a phone off and on. */
const LONG_SILENCE = 10_000

/** What colleagues have said and done. */
async function readNews({ page, open }: Pick<Visit, 'page' | 'open'>) {
  await open('/app/my-feed')
  await page.locator('.FeedItem:visible').first().waitFor()
  await open('/app/chat')
  await page.locator('.UserChannelItem:visible').first().click()
  await page.locator('.ChatItem:visible').first().waitFor()
  await press(page, 'Close')
}

/** The phone goes off right after it has put the photo away. */
async function shootAndGoOff(page: Page) {
  await page.evaluate(() => {
    const phone = globalThis as unknown as PluginGlobals
    const resolve = phone.resolveLocalFileSystemURL
    // Files looked up from here on get a moveTo that really moves the photo but sets isPutAway
    // instead of calling _succeed. The app therefore does not learn that the move worked, as if
    // the phone had died at that moment. A failure is still passed on. The patch lives in the page
    // and goes with the next reload.
    phone.resolveLocalFileSystemURL = (address, succeed, ...rest) =>
      resolve?.(
        address,
        (file: PhoneFile) => {
          const { moveTo } = file
          file.moveTo = (folder, name, _succeed, fail) =>
            moveTo(folder, name, () => Object.assign(phone, { isPutAway: true }), fail)
          succeed(file as never)
        },
        ...rest,
      )
  })
  await buttonOf(page, 'Open camera').click()
  await page.waitForFunction(() => 'isPutAway' in globalThis)
}

/** On a roof without a network, with a phone that is switched off and on again there. */
export const handInOffline: Journey = {
  name: 'Take photos offline with a phone, and hand them in, each once',
  provokes: LOST_NETWORK,
  async walk({ page, open, server }) {
    const phone = await becomePhone(page, server.url)
    await open('/app/organizations')
    await logIn(page, 'jonah.whitfield@example.com')
    await open('/app/settings')
    await page.getByLabel('Retry uploads when app starts').check()
    await readNews({ page, open })
    await openPhotoTask({ page, open })
    const row = photosOf(page)
    await row.waitFor()
    const taskPage = page.url()
    await row.click()
    await tilesOf(page, 'submitted').locator('img').nth(1).waitFor()

    await phone.setOnline(false)
    for (const count of [1, 2]) {
      // With gloves, the button is soon pressed twice.
      await buttonOf(page, 'Open camera').dblclick()
      await tilesOf(page, 'Pending Upload')
        .nth(count - 1)
        .waitFor()
    }
    await shootAndGoOff(page)
    await page.goto(taskPage)
    // The addresses differ only after the #, so goto alone keeps the running app. The reload is
    // what switches the phone off and on.
    await page.reload()
    // Two photos from the double presses and the one whose move was not confirmed make 3. Had a
    // double press taken two, there would be 5.
    await row.getByTitle('Files in the upload queue: 3').waitFor()
    await row.getByText('Waits on this device').waitFor()

    await open('/app/settings/pending-uploads')
    const pictures = page.locator('pending-upload-item img')
    // A picture that failed to load has a naturalWidth of 0 and is left out, so an empty frame
    // does not count.
    const countDrawn = () =>
      pictures.evaluateAll(
        (all) => all.filter((picture) => (picture as HTMLImageElement).naturalWidth).length,
      )
    await expectSoon(async () => (await countDrawn()) === 3, 'a picture of each waiting photo')

    // The phone knows also now who its member works with.
    await open('/app/projects/tasks')
    const tasks = page.locator('.TaskItem:visible')
    const filterTeams = async () => {
      await press(page, 'Filter list')
      await page.getByText('To my teams').click()
      await press(page, 'Submit')
    }
    await filterTeams()
    await tasks
      .filter({ hasText: 'Return the borrowed torque wrench' })
      .waitFor({ state: 'hidden' })
    await tasks.filter({ hasText: 'Rescue plan' }).waitFor()
    await filterTeams()
    await readNews({ page, open })
    await openPhotoTask({ page, open })

    await row.click()
    await tilesOf(page, 'Pending Upload').nth(2).waitFor()
    await tilesOf(page, 'submitted').locator('img').nth(1).waitFor()

    await phone.setOnline(true)
    await tilesOf(page, 'submitted').nth(4).waitFor()
    // Two photos from before and three that waited make 5. One sent twice would show as a sixth
    // tile.
    await expectSoon(async () => (await tilesOf(page).count()) === 5, 'each photo once')

    // A phone that is switched off before the server has heard.
    server.addFault({ path: '/api/file-requirements/status', delay: LONG_SILENCE, isCut: true })
    await page.goto(taskPage)
    await row.locator('.StatusSelector').click()
    await page.getByText('Submitted', { exact: true }).last().click()
    // The network goes only once the request is under way, so that the app cannot know whether the
    // server has got it.
    await row.locator('.StatusSelector[aria-busy=true]').waitFor()
    await phone.setOnline(false)
    await page.reload()
    await row.getByText('Waits on this device').waitFor()
    await row.getByTitle('Submitted', { exact: true }).waitFor()
    // The status changes twice more while offline. What has to reach the server in the end is the
    // last choice, Submitted.
    for (const status of ['Pending', 'Submitted']) {
      await row.locator('.StatusSelector').click()
      await page.locator('ion-popover').getByText(status, { exact: true }).click()
      await row.getByTitle(status, { exact: true }).waitFor()
    }
    await phone.setOnline(true)
    const id = server.idOf('file-requirements', 'Reading of the field meter')
    await expectSoon(
      () => server.read(`file-requirements/${id}/status`) === 'submitted',
      'the status that was on its way',
    )
  },
}
