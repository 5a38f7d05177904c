import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { build, preview } from 'vite'
import { launchBrowser } from '../browser'
import type { Figure } from '../figure'

declare global {
  interface Window {
    /** Gives the time from the next key until the rows that it left are on the screen. */
    timeKeystroke(): Promise<number>
    /** Scrolls the rows by so many px a frame, and gives the length of each frame. */
    scrollThrough(distance: number, frames: number): Promise<number[]>
  }
}

const ROUNDS = 5
const SLOWDOWN = 4
/** The list draws at once what comes after a pause. */
const PAUSE = 700

async function openPage<Result>(use: (page: Page) => Promise<Result>) {
  const outDir = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  const settings = {
    root: import.meta.dirname,
    configFile: join(import.meta.dirname, '../../vite.config.ts'),
    logLevel: 'error' as const,
    build: { outDir, emptyOutDir: true },
  }
  await build(settings)
  const server = await preview({ ...settings, preview: { port: 0 } })
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    await page.goto(server.resolvedUrls?.local[0] as string)
    await page.waitForSelector('.List .item')
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
    return await use(page)
  } finally {
    await browser.close()
    await server.close()
    await rm(outDir, { recursive: true })
  }
}

/**
 * The longest step of all. What else the machine does only takes longer: of each step counts the
 * quietest round.
 */
async function measureSteps(runRound: () => Promise<number[]>) {
  const rounds: number[][] = []
  for (let round = 0; round < ROUNDS; round += 1) rounds.push(await runRound())
  const [first = []] = rounds
  return Math.max(...first.map((_, step) => Math.min(...rounds.map((times) => times[step] ?? 0))))
}

const measureKeystroke = (page: Page) =>
  measureSteps(async () => {
    const times: number[] = []
    for (const key of ['4', '9', 'Backspace', 'Backspace']) {
      await page.waitForTimeout(PAUSE)
      const time = page.evaluate(() => window.timeKeystroke())
      await page.press('#search-filter', key)
      times.push(await time)
    }
    return times
  })

const measureScrolling = (page: Page) =>
  measureSteps(() => page.evaluate(() => window.scrollThrough(80, 240)))

export const longListFigures: Figure[] = [
  {
    name: 'A filter keystroke on 5,000 rows until they show, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openPage(measureKeystroke),
  },
  {
    name: 'Longest frame while 5,000 rows scroll, processor slowed four times',
    budget: 20,
    unit: 'ms',
    measure: () => openPage(measureScrolling),
  },
]
