import { link, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { logIn } from '../journeys/log-in'
import { pushId } from '../services/data/push-id'
import { drawSamplePhoto } from '../services/storage/sample-photo'
import type { TestServer } from '../services/test-server'
import { launchBrowser } from './browser'
import { withApp } from './built-app'
import type { Figure } from './figure'
import { measureSteps } from './list-page'

const ORGANIZATION = 'Calder Valley Field Services'
const REQUIREMENT = 'Landing place'
const FILES = 500
/** So many are on the screen of a phone, and as many again around it. */
const IN_VIEW = 24
/** In ms: all that is to load without scrolling has been asked for. */
const PAUSE = 1500

interface Linked {
  [member: string]: { id: string }
}

/** Gives the requirement copies of its first file, each with a content of its own in storage. */
async function addFiles({ read, write, idOf }: TestServer, storage: string) {
  const requirement = idOf('file-requirements', REQUIREMENT)
  const slots = Object.entries(read('file-fulfillments') as Record<string, Linked>)
  const [slot = '', taken] = slots.find(([, one]) => one.requirement?.id === requirement) ?? []
  const asset = taken?.currentFileAsset?.id ?? ''
  const file = (read(`file-assets/${asset}`) as Linked).file?.id ?? ''
  const records = { 'file-fulfillments': slot, 'file-assets': asset, 'file-metadata': file }
  const originals = Object.entries(records).map(
    ([collection, id]) => [collection, id, JSON.stringify(read(`${collection}/${id}`))] as const,
  )
  await mkdir(storage, { recursive: true })
  const photo = join(storage, 'photo')
  await writeFile(photo, await drawSamplePhoto(REQUIREMENT))
  const copies: Record<string, unknown> = {}
  for (let ord = 10; ord < FILES + 10; ord += 1) {
    const ids = new Map(Object.values(records).map((id) => [id, pushId()]))
    for (const [collection, id, text] of originals) {
      const copy = [...ids].reduce((all, [from, to]) => all.replaceAll(from, to), text)
      copies[`${collection}/${ids.get(id)}`] = { ...JSON.parse(copy), ord }
    }
    await link(photo, join(storage, ids.get(file) ?? ''))
  }
  write(copies)
  return requirement
}

/** Opens the page of the requirement; the measure is told how many pictures it has asked for. */
async function openFiles(measure: (page: Page, countPictures: () => number) => Promise<number>) {
  const dataFolder = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  const open = async (server: TestServer) => {
    const requirement = await addFiles(server, join(dataFolder, 'files'))
    const browser = await launchBrowser()
    try {
      const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
      let pictures = 0
      page.on('request', (request) => {
        if (request.url().includes('/picture?')) pictures += 1
      })
      await page.goto(`${server.url}/#/app/organizations`)
      await logIn(page)
      await page.locator('.card', { hasText: ORGANIZATION }).click()
      await page.getByText(ORGANIZATION).first().waitFor()
      await page.goto(`${server.url}/#/app/projects/tasks/requirements/${requirement}/files`)
      await page.locator('.tile img').first().waitFor()
      // A phone has no pointer over what scrolls.
      await page.mouse.move(0, 0)
      return await measure(page, () => pictures)
    } finally {
      await browser.close()
    }
  }
  try {
    return await withApp(open, { hasSampleData: true, dataFolder })
  } finally {
    await rm(dataFolder, { recursive: true })
  }
}

/** Runs in the page: the lengths of the frames while the files scroll, from the first one on. */
const SCROLL = `new Promise((resolve) => {
  const pane = document.querySelector('.Page__scroll:has(.tile)')
  pane.scrollTop = 0
  const times = []
  requestAnimationFrame(function scroll(now) {
    times.push(now)
    pane.scrollTop += 80
    if (times.length <= 240) requestAnimationFrame(scroll)
    else resolve(times.slice(1).map((time, index) => time - times[index]))
  })
})`

export const manyFilesFigures: Figure[] = [
  {
    name: `Longest frame while the pictures of a requirement with ${FILES} files scroll`,
    budget: 50,
    unit: 'ms',
    measure: () => openFiles((page) => measureSteps(() => page.evaluate<number[]>(SCROLL))),
  },
  {
    name: `Pictures that a requirement with ${FILES} files loads before anybody scrolls`,
    budget: IN_VIEW,
    unit: 'pictures',
    measure: () =>
      openFiles(async (page, countPictures) => {
        await page.waitForTimeout(PAUSE)
        return countPictures()
      }),
  },
]
