import type { Page } from 'playwright-core'
import { chooseAll, findRecords, goTo, isOfMembers, listPages } from '../journeys/every-page'
import type { TestServer } from '../services/test-server'
import { launchBrowser } from './browser'
import { withApp } from './built-app'
import type { Figure } from './figure'
import { openSlowLine } from './slow-line'

const BUDGET = 0.05
/** In ms. */
const DELAY = 400
/** Longer than an answer takes: then nothing more comes. */
const QUIET_TIME = 700
const LONGEST_LOAD = 6000
const BLANK = 'app.settings'

declare global {
  interface Window {
    shifts: { value: number; sources: string[] }[]
    changedAt: number
  }
}

/** Runs in the page, from its start. */
function watchShifts() {
  window.shifts = []
  window.changedAt = 0
  new MutationObserver(() => {
    window.changedAt = performance.now()
  }).observe(document, { subtree: true, childList: true })
  new PerformanceObserver((entries) => {
    for (const entry of entries.getEntries()) {
      const { value, sources } = entry as never as {
        value: number
        sources: { node: Element | null }[]
      }
      window.shifts.push({ value, sources: sources.map(({ node }) => `${node?.className}`) })
    }
  }).observe({ type: 'layout-shift', buffered: true })
}

async function untilQuiet(page: Page) {
  await page.getByRole('heading', { level: 1 }).first().waitFor()
  await page
    .waitForFunction((time) => performance.now() - window.changedAt > time, QUIET_TIME, {
      timeout: LONGEST_LOAD,
    })
    .catch(() => {
      // Some pages never rest, as those with a clock.
    })
}

/** How far what shows has moved since the last time, as a share of the window. */
async function readShift(page: Page, name: string) {
  await untilQuiet(page)
  const shifts = await page.evaluate(() => window.shifts.splice(0))
  const sum = shifts.reduce((total, { value }) => total + value, 0)
  // To know what moves there.
  if (sum > BUDGET) console.log(`  ${name}:`, JSON.stringify(shifts))
  return sum
}

/** Of the page that moves most: reached by a tap, and opened by its address. */
async function measureShift(server: TestServer, width: number) {
  const line = await openSlowLine(server.port, DELAY)
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width, height: 844 } })
    await page.addInitScript(watchShifts)
    await page.goto(`${line.url}/#/app/organizations`)
    await chooseAll(page)
    await untilQuiet(page)
    const sums: number[] = []
    for (const name of (await listPages(page)).filter(isOfMembers)) {
      await goTo(page, BLANK, {})
      await readShift(page, BLANK)
      await goTo(page, name, findRecords(server, name))
      sums.push(await readShift(page, `${name}, by a tap`))
      await page.reload()
      sums.push(await readShift(page, `${name}, by its address`))
    }
    return Math.max(...sums)
  } finally {
    await browser.close()
    line.close()
  }
}

export const pageShiftFigures: Figure[] = [390, 1280].map((width) => ({
  name: `Layout shift of the page that moves most while it loads, ${width} px wide, answers ${DELAY} ms late`,
  budget: BUDGET,
  unit: 'of the window',
  measure: () => withApp((server) => measureShift(server, width), { hasSampleData: true }),
}))
