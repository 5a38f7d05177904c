/*
 * Measures the longest frame of a page while fifty photos are chosen together, on a web build made
 * for this run. A script added to the page queues the photos and tells how many uploads remain.
 * All rounds share one server and one page, so each has to finish before the next begins.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { logIn } from '../journeys/log-in'
import { startTestServer } from '../services/test-server'
import { launchBrowser } from './browser'
import { buildApp } from './field/build-app'
import { buildPlaces } from './field/places'
import type { Figure } from './figure'

const PHOTOS = 50
const ROUNDS = 6

/** What else the machine does only lengthens frames: the quietest round is the app's own. */
async function measureQueueing() {
  const webFolder = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  await buildApp('WEB', webFolder)
  const server = await startTestServer({ webFolder, hasSampleData: true })
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    await page.goto(server.url)
    await logIn(page)
    await page.addScriptTag({ url: '/hands.js' })
    const choosePlace = buildPlaces(server)
    const rounds: number[] = []
    for (let round = 0; round < ROUNDS; round += 1) {
      const places = Array.from({ length: PHOTOS }, () => choosePlace())
      rounds.push(await page.evaluate((chosen) => window.hands.chooseLargePhotos(chosen), places))
      // Uploads left over from this round would lengthen the frames of the next. A timeout of 0
      // lifts Playwright's limit on the wait.
      await page.waitForFunction(() => window.hands.countUploads() === 0, null, { timeout: 0 })
    }
    return Math.min(...rounds)
  } finally {
    // The folder goes last, since the server was started on it.
    await browser.close()
    await server.stop()
    await rm(webFolder, { recursive: true })
  }
}

export const manyPhotosFigures: Figure[] = [
  {
    name: 'Longest frame while 50 photos of 12 megapixels are queued',
    budget: 50,
    unit: 'ms',
    measure: measureQueueing,
  },
]
