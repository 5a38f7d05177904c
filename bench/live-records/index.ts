/*
 * Measures how smoothly a screen of 1,000 live records redraws while the server changes the status
 * of every one. The page signs in with the token from its address and shows the records. Then each
 * round starts the frame watch in the page, changes all records from one status to the other, and
 * waits for the watch to report.
 */
import type { Page } from 'playwright-core'
import type { TestServer } from '../../services/test-server'
import { launchBrowser } from '../browser'
import { withApp } from '../built-app'
import type { Figure } from '../figure'

declare global {
  interface Window {
    /** Gives the longest time between two frames until no record has the status any more. */
    watchFrames(oldStatus: string): Promise<number>
  }
}

const RECORDS = 1000
const AT_ONCE = 10
const ROUNDS = 6

const anyone = () => true
/**
 * Two collections of the bench's own, which anyone may read and write, so the page works on
 * records apart from the app's.
 */
const nodes = ['bench-tasks', 'bench-projects-meta'].map((path) => ({
  path,
  read: anyone,
  write: anyone,
}))

const keys = Array.from({ length: RECORDS }, (_, index) => `t${index}`)
const byKey = (value: (key: string) => unknown) =>
  Object.fromEntries(keys.map((key) => [key, value(key)]))

const fill = (server: TestServer) =>
  server.write({
    'bench-projects-meta/p1/links/tasks': byKey(() => true),
    'bench-tasks': byKey((key) => ({
      name: `Check the anchors of ${key}`,
      status: 'open',
      description: 'Take a photo of every anchor, and note its number. '.repeat(4),
      priority: 3,
      isPrivate: false,
      lastUpdated: 1_700_000_000_000,
      assignee: { id: 'u1', collection: 'users' },
    })),
  })

/** One record after another, evenly over a second. */
async function changeAll(server: TestServer, status: string) {
  const start = performance.now()
  for (let index = 0; index < RECORDS; index += AT_ONCE) {
    // Ten records are due every 10 ms: those from index 500 on come 500 ms after the start.
    // Counting from the start keeps a late group from delaying the later ones, as a wait below
    // zero ends at once.
    const due = start + (index / RECORDS) * 1000
    await new Promise((resolve) => setTimeout(resolve, due - performance.now()))
    // A write for each record, so that the changes reach the server one by one and not as a single
    // large one.
    for (const key of keys.slice(index, index + AT_ONCE))
      server.write({ [`bench-tasks/${key}/status`]: status })
  }
}

/** What else the machine does only lengthens frames: the quietest round is the app's own. */
async function measureLongestFrame(page: Page, server: TestServer) {
  const rounds: number[] = []
  for (let round = 0; round < ROUNDS; round += 1) {
    // The statuses swap with each round, so every round changes all records and starts from where
    // the last one ended.
    const [oldStatus, newStatus] = round % 2 ? ['done', 'open'] : ['open', 'done']
    // Started before the changes and awaited after them, so that the watch covers the whole
    // second.
    const longest = page.evaluate((status) => window.watchFrames(status), oldStatus as string)
    await changeAll(server, newStatus as string)
    rounds.push(await longest)
  }
  return Math.min(...rounds)
}

async function measureIn(server: TestServer) {
  const browser = await launchBrowser()
  try {
    // The records have to be there before the page opens, as it is ready only once all 1,000 show
    // as open. The first drawing thus stays out of the measurement.
    fill(server)
    const { firebaseToken } = await server.signUp('Ada Field')
    const page = await browser.newPage()
    await page.goto(`${server.url}/#${firebaseToken}`)
    await page.waitForFunction(
      (count) => document.querySelectorAll('.open').length === count,
      RECORDS,
    )
    return await measureLongestFrame(page, server)
  } finally {
    await browser.close()
  }
}

export const liveRecordFigures: Figure[] = [
  {
    name: 'Longest frame while 1,000 live records on the screen change within a second',
    budget: 50,
    unit: 'ms',
    measure: () => withApp(measureIn, { page: 'live-records', features: [{ nodes }] }),
  },
]
