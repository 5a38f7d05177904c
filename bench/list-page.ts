import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { build, preview } from 'vite'
import { launchBrowser } from './browser'

declare global {
  interface Window {
    /** Gives the time that the page takes to show its first rows. */
    timeOpening(): Promise<number>
    /** Gives the time from the next key until the rows that it left are on the screen. */
    timeKeystroke(): Promise<number>
  }
}

const ROUNDS = 5
export const SLOWDOWN = 4
/** The list draws at once what comes after a pause. */
const PAUSE = 700

const HOST = 'list-page.html'

/** Opens the page of a folder beside this file, with the processor slowed, once its rows are there. */
export async function openListPage<Result>(
  folder: string,
  use: (page: Page) => Promise<Result>,
  rows = '.List .item',
) {
  const outDir = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  const settings = {
    root: import.meta.dirname,
    configFile: join(import.meta.dirname, '../vite.config.ts'),
    logLevel: 'error' as const,
    plugins: [
      {
        name: 'page-of-folder',
        transformIndexHtml: {
          order: 'pre' as const,
          handler: (html: string) => html.replace('FOLDER', folder),
        },
      },
    ],
    build: {
      outDir,
      emptyOutDir: true,
      rolldownOptions: { input: join(import.meta.dirname, HOST) },
    },
  }
  await build(settings)
  const server = await preview({ ...settings, preview: { port: 0 } })
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    await page.goto(`${server.resolvedUrls?.local[0]}${HOST}`)
    await page.waitForSelector(rows)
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
export async function measureSteps(runRound: () => Promise<number[]>) {
  const rounds: number[][] = []
  for (let round = 0; round < ROUNDS; round += 1) rounds.push(await runRound())
  const [first = []] = rounds
  return Math.max(...first.map((_, step) => Math.min(...rounds.map((times) => times[step] ?? 0))))
}

/** The time from an event, which the action sets off, until what it has led to is on the screen. */
export async function timeFrom(
  page: Page,
  event: string,
  selector: string,
  act: () => Promise<unknown>,
) {
  await page.evaluate(`void (window.timing = new Promise((resolve) => {
    addEventListener('${event}', ({ timeStamp }) => {
      requestAnimationFrame(function look() {
        if (!document.querySelector('${selector}')) requestAnimationFrame(look)
        else setTimeout(() => resolve(performance.now() - timeStamp))
      })
    }, { once: true, capture: true })
  }))`)
  await act()
  return page.evaluate<number>('window.timing')
}

export const measureOpening = (page: Page) =>
  measureSteps(async () => [await page.evaluate(() => window.timeOpening())])

/** Each of these keys leaves other rows, as their names hold numbers. */
const KEYS = ['4', '9', 'Backspace', 'Backspace']

export const measureKeystroke = (page: Page) =>
  measureSteps(async () => {
    const times: number[] = []
    for (const key of KEYS) {
      await page.waitForTimeout(PAUSE)
      const time = page.evaluate(() => window.timeKeystroke())
      await page.press('#search-filter:visible', key)
      times.push(await time)
    }
    return times
  })
