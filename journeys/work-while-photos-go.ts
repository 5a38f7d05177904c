/*
 * Fills a slow line with eight large photos and adds a task meanwhile, which must appear although
 * the uploads take up the line. Only then is the line told to hurry, and the server's record of
 * calls shows whether all photos arrived and none was sent twice.
 */
import { openSlowLine } from '../bench/slow-line'
import { drawSamplePhoto } from '../services/storage/sample-photo'
import { openPhotoTask, photosOf, tilesOf } from './field-photos'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { buttonOf, press, taskOf } from './steps'

const TASK = 'Order two more shackles'

const PHOTOS = ['north', 'east', 'south', 'west', 'foot', 'top', 'ladder', 'gate']

/** In bytes: all at once, they would keep the browser's connections for more than a minute. */
const SIZE = 2_000_000
/**
 * Eight photos of 2,000,000 bytes are 16,000,000, which at this rate take about 80 seconds.
 */
const A_SECOND = 200_000

/**
 * The zeros after the picture only add weight.
 */
const takeLarge = async (name: string) => ({
  name: `${name}.jpg`,
  mimeType: 'image/jpeg',
  buffer: Buffer.concat([await drawSamplePhoto(name), Buffer.alloc(SIZE)]),
})

export const workWhilePhotosGo: Journey = {
  name: 'Add a task while photos fill the line',
  async walk({ page, server }) {
    const line = await openSlowLine(server.port, 0, A_SECOND)
    const open = async (route = '') => void (await page.goto(`${line.url}/#${route}`))
    await open('/app/organizations')
    await logIn(page)
    await openPhotoTask({ page, open })
    await photosOf(page).click()
    await tilesOf(page, 'submitted').nth(1).waitFor()

    const upload = buttonOf(page, 'Upload files')
    // The wait for the chooser starts along with the click, else its event could be missed.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), upload.click()])
    await chooser.setFiles(await Promise.all(PHOTOS.map(takeLarge)))
    const countStored = () => server.callsTo('/file-gateway/upload-success').length
    await open('/app/projects/tasks')
    await page.getByRole('button', { name: 'Add task' }).filter({ visible: true }).first().click()
    await page.getByPlaceholder('Task name').fill(TASK)
    await press(page, 'Save')
    await taskOf(page, TASK).waitFor()
    line.hurry()
    await expectSoon(() => countStored() === PHOTOS.length, 'all photos to be stored')
    // Counted after all are stored: a photo begun anew would make this nine instead of eight.
    const sent = server.callsTo('/file-gateway/request-upload').length
    expectSeen(sent === PHOTOS.length, 'each photo to be sent once')
    line.close()
  },
}
