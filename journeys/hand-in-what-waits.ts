/*
 * Checks that a status leaves the phone after the photos that belong to it, with an approved
 * requirement as the exception. leaveWaiting prepares a round: it reopens the requirement, takes
 * photos offline and comes back online with them still in the queue. The round then sets the
 * status under some trouble, and seeAllHandedIn compares the server with the expected number. The
 * rounds share one requirement and one running total, so they depend on their order.
 */
import { openPhotoTask, photosOf, tilesOf } from './field-photos'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { becomePhone, LOST_NETWORK } from './phone'
import { buttonOf, hasStatus, press, setStatus } from './steps'

/** In ms: so long a photo is on its way. */
const SLOW = 3000

type Places = Record<string, { requirement?: { id: string } }>

/** Once the office has approved the work, it takes no photo any more. */
export const handInWhatWaits: Journey = {
  name: 'Hand work in with the photos that still wait on the phone',
  provokes: [...LOST_NETWORK, /A fault that was asked for/],
  async walk({ page, open, server }) {
    const phone = await becomePhone(page, server.url)
    await open('/app/organizations')
    await logIn(page)
    await openPhotoTask({ page, open })
    const row = photosOf(page)
    await row.waitFor()
    const taskPage = page.url()
    const requirement = server.idOf('file-requirements', 'Reading of the field meter')
    const path = `file-requirements/${requirement}/status`
    const countPhotos = () =>
      Object.values(server.read('file-fulfillments') as Places).filter(
        (place) => place.requirement?.id === requirement,
      ).length
    let photos = countPhotos()
    const leaveWaiting = async (count: number) => {
      server.write({ [path]: 'in_progress' })
      await row.click()
      await tilesOf(page, 'submitted')
        .nth(photos - 1)
        .waitFor()
      await phone.setOnline(false)
      for (let taken = 0; taken < count; taken += 1) {
        await buttonOf(page, 'Open camera').click()
        await tilesOf(page, 'Pending Upload').nth(taken).waitFor()
      }
      // Raised before anything is sent: with 2 on the server, leaving 2 waiting makes 4 the number
      // to reach.
      photos += count
      await phone.setOnline(true)
      await page.goto(taskPage)
      await row.getByTitle(`Files in the upload queue: ${count}`).waitFor()
      await hasStatus(row, 'In Progress')
    }
    const seeAllHandedIn = async () => {
      await expectSoon(() => server.read(path) === 'submitted', 'the status')
      // The status is awaited, but the photos are counted at once: had the status gone first, some
      // could be missing here.
      expectSeen(countPhotos() === photos, `${photos} photos handed in before`)
      await hasStatus(row, 'Submitted')
    }

    await leaveWaiting(2)
    await setStatus(page, row, 'Submitted')
    await seeAllHandedIn()

    // Where the line is too slow for photos, both wait, also while the phone is switched off.
    await leaveWaiting(1)
    // The pretended 2g connection belongs to this page and is gone after the reload below, which
    // is what lets both go out.
    await page.evaluate(() => Object.assign(navigator, { connection: { type: '2g' } }))
    await setStatus(page, row, 'Submitted')
    await row.getByText('Waits on this device').waitFor()
    expectSeen(server.read(path) === 'in_progress', 'no status without its photo')
    await page.reload()
    await seeAllHandedIn()

    await leaveWaiting(1)
    const countSent = () => server.callsTo('/file-gateway/request-upload').length
    const sent = countSent()
    server.addFault({ path: '/storage', delay: SLOW })
    await setStatus(page, row, 'Submitted')
    // The rejection has to fall into the 3 seconds in which the photo is on its way. A call beyond
    // the earlier number shows that the upload has begun.
    await expectSoon(() => countSent() > sent, 'the photo on its way')
    server.write({ [path]: 'rejected' })
    await page.locator('.Conflict').getByText('By you', { exact: true }).click()
    await press(page, 'Save')
    await seeAllHandedIn()

    await leaveWaiting(1)
    server.addFault({ path: 'queue/requirements/files/add-file', status: 403 })
    await setStatus(page, row, 'Submitted')
    await page.getByText('One of its files was refused').waitFor()
    expectSeen(server.read(path) === 'in_progress', 'no status without its photo')
    // The refused photo still counts in photos, so this second try passes only if it arrives too.
    await setStatus(page, row, 'Submitted')
    await seeAllHandedIn()

    // What was approved without them takes them once it is open again.
    await leaveWaiting(1)
    server.write({ [path]: 'approved' })
    await hasStatus(row, 'Approved')
    await setStatus(page, row, 'Submitted')
    // Here the photo follows the status, so it is awaited first: seeAllHandedIn does not wait for
    // photos.
    await expectSoon(() => countPhotos() === photos, 'the photo after its status')
    await seeAllHandedIn()
  },
}
