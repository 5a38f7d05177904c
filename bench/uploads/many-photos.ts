import { rm } from 'node:fs/promises'
import { logIn } from '../../journeys/log-in'
import { startTestServer } from '../../services/test-server'
import { launchBrowser } from '../browser'
import { buildApp } from './build-app'
import { buildPlaces } from './places'

const PHOTOS = 50
const ROUNDS = 6

/** What else the machine does only lengthens frames: the quietest round is the app's own. */
export async function measureQueueing() {
  const webFolder = await buildApp('WEB')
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
      const places = Array.from({ length: PHOTOS }, choosePlace)
      rounds.push(await page.evaluate((chosen) => window.choosePhotos(chosen), places))
      await page.waitForFunction(() => window.countUploads() === 0, null, { timeout: 0 })
    }
    return Math.min(...rounds)
  } finally {
    await browser.close()
    await server.stop()
    await rm(webFolder, { recursive: true })
  }
}
