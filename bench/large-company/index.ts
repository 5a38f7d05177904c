/*
 * Measures how the app serves the owner of a company with 1,500 members and 4,000 tasks: opening
 * pages, searching, scrolling, editing a form and receiving a colleague's change. inCompany
 * prepares the records, the browser and the login, hands the page to one measurement, and closes
 * the browser even if that fails. The size of the company follows the share that the caller asks
 * for, so the same figure can run in full and at a tenth. Apart from the two figures on a
 * colleague's change, a measurement repeats its round through measureSteps, so a round has to
 * restore its own starting point.
 */
import type { Page } from 'playwright-core'
import { logIn } from '../../journeys/log-in'
import type { TestServer } from '../../services/test-server'
import { launchBrowser } from '../browser'
import { withApp } from '../built-app'
import type { Figure } from '../figure'
import { measureSteps, SLOWDOWN, timeFrom } from '../list-page'
import { buildLargeCompany, CHECKLIST, CREW } from './records'
import { measureNews } from './slow-line'

const ORGANIZATION = 'Calder Valley Field Services'
/** In ms: the page has come to rest. */
const PAUSE = 700
/** In ms: from a key until the rows that it left have come to rest. */
const SEARCH = 1200
/** In ms: so long the home scrolls. */
const SCROLL = 3000

/**
 * Gets a page that is logged in, inside the company and already slowed, and gives one number in
 * the unit of its figure.
 */
type Measure = (page: Page, server: TestServer) => Promise<number>

/** Opens the app of the owner of a company of full size, or of a share of it. */
const inCompany =
  (measure: Measure, slowdown = SLOWDOWN) =>
  (share = 1) =>
    withApp(
      async (server) => {
        const browser = await launchBrowser()
        try {
          const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
          await page.goto(`${server.url}/#/app/organizations`)
          await logIn(page)
          await page.locator('.card', { hasText: ORGANIZATION }).click()
          await page.getByTitle('Forms').waitFor({ state: 'attached' })
          const session = await page.context().newCDPSession(page)
          // Comes after the login, so that the slowing does not stretch the preparation. A rate of
          // 4 makes the processor four times slower, and 1 leaves it at full speed.
          await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
          return await measure(page, server)
        } finally {
          await browser.close()
        }
      },
      { hasSampleData: true, features: [buildLargeCompany(share)] },
    )

/**
 * Changes the hash alone, so the app moves on without a reload and keeps what it holds in memory.
 * The address stands between single quotes in the script and must not contain one.
 */
const goTo = (page: Page, address: string) => page.evaluate(`location.hash = '#/app${address}'`)

/** From the way to a page until its first rows show, once the device holds them. */
const measureOpening =
  (findAddress: (server: TestServer) => string, rows: string): Measure =>
  async (page, server) => {
    const address = findAddress(server)
    // Rows on a page that is hidden behind the current one would match too, so these are left out.
    const shown = `.ion-page:not(.ion-page-hidden) ${rows}`
    // This first visit is not timed: it brings the records to the device.
    await goTo(page, address)
    await page.locator(shown).first().waitFor()
    return measureSteps(async () => {
      await goTo(page, '/organizations')
      // The old rows have to be gone first, or timeFrom would find them at once and report far too
      // short a time.
      await page.locator(shown).first().waitFor({ state: 'detached' })
      await page.waitForTimeout(PAUSE)
      // A round has one step here, so the quietest round is the result: 420, 390, 450, 400 and 410
      // ms give 390.
      return [await timeFrom(page, 'hashchange', shown, () => goTo(page, address))]
    })
  }

const openHome = async (page: Page) => {
  await goTo(page, '/home')
  await page.locator('.UserPin').first().waitFor()
  await page.waitForTimeout(PAUSE)
}

/** Runs in the page: the lengths of its next frames, while it scrolls by so many px with each. */
const watchFrames = (duration: number, distance: number) => `new Promise((resolve) => {
  const pane = document.querySelector('.UserLayout__scroll')
  const times = []
  requestAnimationFrame(function watch(now) {
    times.push(now)
    pane.scrollTop += ${distance}
    if (now - times[0] < ${duration}) requestAnimationFrame(watch)
    else resolve(times.slice(1).map((time, index) => time - times[index]))
  })
})`

const measureSearch: Measure = async (page) => {
  await openHome(page)
  await page.locator('#search-filter:visible').focus()
  return measureSteps(async () => {
    const freezes: number[] = []
    // The filter goes from 4 to 49, back to 4 and then to nothing, so the next round starts from
    // the full home again.
    for (const key of ['4', '9', 'Backspace', 'Backspace']) {
      // Not awaited until the key is pressed, as the watch has to run while the app reacts. A
      // distance of 0 leaves the scroll position alone.
      const frames = page.evaluate<number[]>(watchFrames(SEARCH, 0))
      await page.keyboard.press(key)
      // Frames of 16, 17, 130 and 16 ms count as 130 for this key.
      freezes.push(Math.max(...(await frames)))
    }
    return freezes
  })
}

const measureScrolling: Measure = async (page) => {
  await openHome(page)
  return measureSteps(async () => {
    // Each round starts at the top, so that the same frame of two rounds meets much the same rows.
    await page.evaluate(`document.querySelector('.UserLayout__scroll').scrollTop = 0`)
    await page.waitForTimeout(PAUSE)
    // Each frame is a step of its own. At 60 frames a second, 80 px a frame make about 14,400 px
    // in the three seconds.
    return page.evaluate<number[]>(watchFrames(SCROLL, 80))
  })
}

const measureEditing: Measure = async (page, server) => {
  await goTo(
    page,
    `/projects/tasks/requirements/${server.idOf('form-requirements', CHECKLIST)}/form`,
  )
  const press = (name: string) =>
    page.locator('.Page__footer').getByRole('button', { name }).last().click()
  return measureSteps(async () => {
    await page.waitForTimeout(PAUSE)
    const time = await timeFrom(page, 'click', '.FormResponse input', () => press('Edit'))
    // Leaves the editing again, so that the next round finds the Edit button and no fields from
    // this one.
    await press('Cancel')
    return [time]
  })
}

/**
 * The sizes in these names are plain text. They have to be changed along with SIZES in the
 * records, which decides what is really built.
 */
const figures: Figure[] = [
  {
    name: 'The page of a team of 400 until its first members show, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: inCompany(
      measureOpening(
        (server) => `/personnel/teams-detail/${server.idOf('teams', CREW)}`,
        '.ProfileCover ~ * .PeopleItem',
      ),
    ),
  },
  {
    name: 'The page of 1,500 members until the first show, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: inCompany(measureOpening(() => '/personnel/manage-members', '.role-row')),
  },
  {
    name: 'Longest frame after a key in the search of a home with 600 pins, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: inCompany(measureSearch),
  },
  {
    name: 'Longest frame while a home with 600 pins scrolls',
    budget: 50,
    unit: 'ms',
    measure: inCompany(measureScrolling, 1),
  },
  {
    name: 'Editing a form of 200 questions until its fields show, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: inCompany(measureEditing),
  },
  {
    name: "A colleague's change to one of 4,000 tasks until it shows, on 1 Mbit/s with 400 ms",
    budget: 5000,
    unit: 'ms',
    measure: inCompany(async (page, server) => (await measureNews(page, server)).time, 1),
  },
  {
    name: "What comes over the line for a colleague's change to one of 4,000 tasks",
    budget: 10,
    unit: 'kB',
    measure: inCompany(async (page, server) => (await measureNews(page, server)).received, 1),
  },
]

/**
 * Tells the runner to measure again with a tenth of the records. If the home takes 90 ms with 600
 * pins and 6 ms with 60, the growth is 15, which is more than 10 and gets reported.
 */
export const largeCompanyFigures = figures.map((figure) => ({
  ...figure,
  hasShares: true as const,
}))
