import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { logIn } from '../../journeys/log-in'
import type { Fault } from '../../services/faults'
import { startTestServer, type TestServer } from '../../services/test-server'
import { buildApp } from './build-app'
import { Phone } from './phone'
import { buildPlaces, type Place } from './places'

export const PHOTOS = 200
/** How long the app lives at a time, in ms. */
const SHORTEST_LIFE = 2000
const LONGEST_LIFE = 8000
/** A photo is safe once a member has seen that it was taken. */
const MOMENT = 500
/** A browser may keep what a page stores from the disk for so long. */
const LONGEST_COMMIT = 6000
/** Without one upload less. */
const LONGEST_PAUSE = 3 * 60_000

const CALLS = ['/file-gateway/request-upload', '/storage', '/file-gateway/upload-success']
const ADD_FILE = 'queue/requirements/files/add-file'
const TROUBLE: Fault[] = [
  ...CALLS.flatMap((path) => [
    { path, status: 500 },
    { path, isCut: true },
    { path, isAnswerLost: true },
    { path, delay: 1500 },
  ]),
  { path: ADD_FILE, status: 500 },
  { path: ADD_FILE, delay: 1500 },
]

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const between = (least: number, most: number) => least + Math.random() * (most - least)
const pick = <Item>(items: readonly Item[]) =>
  items[Math.floor(Math.random() * items.length)] as Item

/** One life of the app, with all that goes wrong in the field. */
async function liveOnce(
  page: Page,
  phone: Phone,
  server: TestServer,
  takePhoto: () => Promise<unknown>,
) {
  const end = Date.now() + between(SHORTEST_LIFE, LONGEST_LIFE)
  const loseNetwork = async () => {
    await page.context().setOffline(true)
    server.dropSockets()
    await pause(between(200, 2000))
    await page.context().setOffline(false)
  }
  const takeSeveral = async () => {
    for (let left = between(1, 5); left > 0; left -= 1) await takePhoto()
  }
  const breakServer = async () => {
    for (let left = between(1, 5); left > 0; left -= 1) server.addFault(pick(TROUBLE))
  }
  const acts = [
    takeSeveral,
    takeSeveral,
    breakServer,
    breakServer,
    () => page.evaluate(() => window.retryUploads()),
    loseNetwork,
    async () => {
      phone.isFull = Math.random() < 0.2
    },
  ]
  while (Date.now() < end) {
    await pick(acts)()
    await pause(between(0, 300))
  }
}

/** Goes on, as a member does, until nothing waits any more. */
async function finish(page: Page) {
  const count = () => page.evaluate(() => window.countUploads())
  let left = await count()
  let end = Date.now() + LONGEST_PAUSE
  while (left > 0 && Date.now() < end) {
    await page.evaluate(() => window.retryUploads())
    await pause(1000)
    const former = left
    left = await count()
    if (left < former) end = Date.now() + LONGEST_PAUSE
  }
  // What was sent last is still being cleared away.
  await pause(1000)
}

interface Photo extends Place {
  content: Buffer
}

/** What is not as it should be: each photo in its place, once, and nothing of it left on the phone. */
function* findFaults(server: TestServer, dataFolder: string, phone: Phone, photos: Photo[]) {
  const read = (path: string) => server.read(path) as Record<string, { id: string }> | null
  const files = Object.entries(server.read('file-metadata') as Record<string, { path: string }>)
  const stored = server.filesInStorage()
  for (const { slot, path, content } of photos) {
    const sent = files.filter(([, file]) => file.path === path).map(([id]) => id)
    const asset = read(`file-fulfillments/${slot}`)?.currentFileAsset?.id
    const placed = asset && read(`file-assets/${asset}`)?.file?.id
    if (!placed) yield `${slot} is not in its place`
    else if (!readFileSync(join(dataFolder, 'files', placed)).equals(content))
      yield `${slot} is damaged`
    if (sent.length > 1) yield `${slot} is there ${sent.length} times`
  }
  const known = new Set(files.map(([id]) => id))
  for (const name of stored) if (!known.has(name)) yield `storage keeps ${name} for nobody`
  for (const address of phone.disk.keys())
    if (address.startsWith('file:///data/')) yield `the phone keeps ${address}`
}

/**
 * Takes photos with a phone whose network, server and app fail again and again. Gives the number of
 * photos that were lost, damaged or doubled, or left something behind.
 */
export async function workInTheField() {
  const webFolder = await buildApp('ANDROID')
  const dataFolder = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  const server = await startTestServer({ webFolder, dataFolder, hasSampleData: true })
  const phone = new Phone()
  const choosePlace = buildPlaces(server)
  const photos: Photo[] = []
  /** The app signs in by itself. */
  const openAgain = async () => {
    const page = await phone.open(server.url)
    await page.locator('.MainMenu').waitFor({ state: 'attached' })
    return page
  }
  try {
    await logIn(await phone.open(server.url))
    await pause(LONGEST_COMMIT)
    await phone.die()
    while (photos.length < PHOTOS) {
      const page = await openAgain()
      await liveOnce(page, phone, server, async () => {
        const place = choosePlace()
        const copy = await page.evaluate((chosen) => window.takePhoto(chosen), place)
        const content = copy && phone.shots.get(copy)
        if (content) photos.push({ ...place, content })
      })
      await pause(MOMENT)
      const waiting = await page.evaluate(() => window.countUploads())
      console.log(`${photos.length} photos taken, ${waiting} wait; the battery dies`)
      await phone.die()
    }
    server.clearFaults()
    phone.isFull = false
    const page = await openAgain()
    await finish(page)
    const faults = [...findFaults(server, dataFolder, phone, photos)]
    for (const fault of faults) console.error(fault)
    return faults.length
  } finally {
    await phone.throwAway()
    await server.stop()
    await Promise.all([webFolder, dataFolder].map((folder) => rm(folder, { recursive: true })))
  }
}
