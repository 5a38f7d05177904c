import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright-core'
import { build } from 'vite'
import { startTestServer } from '../services/testing'
import { launchBrowser } from './browser'
import type { Figure } from './figure'

const ROUNDS = 5
const SLOWDOWN = 4
const E_MAIL = 'input[type=email]:enabled'

/** Opens the built app's sign-in page as a new visitor, several times; the best visit counts. */
async function visit(measure: (page: Page, session: CDPSession, url: string) => Promise<number>) {
  const webFolder = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  await build({ logLevel: 'error', build: { outDir: webFolder, emptyOutDir: true } })
  const server = await startTestServer({ webFolder })
  const browser = await launchBrowser()
  try {
    const results: number[] = []
    for (let round = 0; round < ROUNDS; round += 1) {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
      const page = await context.newPage()
      results.push(await measure(page, await context.newCDPSession(page), server.url))
      await context.close()
    }
    return Math.min(...results)
  } finally {
    await browser.close()
    await server.stop()
    await rm(webFolder, { recursive: true })
  }
}

async function weigh(page: Page, session: CDPSession, url: string) {
  const weighed = new Set<string>()
  let bytes = 0
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') weighed.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (weighed.has(requestId)) bytes += encodedDataLength
  })
  await session.send('Network.enable')
  await page.goto(url)
  await page.waitForSelector(E_MAIL)
  await page.waitForLoadState('networkidle')
  return bytes / 1000
}

async function time(page: Page, session: CDPSession, url: string) {
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  await page.goto(url, { waitUntil: 'commit' })
  return page.evaluate(async (field) => {
    while (!document.querySelector(field)?.checkVisibility())
      await new Promise((drawn) => requestAnimationFrame(drawn))
    const [visited] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
    return performance.now() - (visited?.responseStart ?? 0)
  }, E_MAIL)
}

export const signInPageFigures: Figure[] = [
  {
    name: 'Scripts and styles that the sign-in page loads, compressed',
    budget: 600,
    unit: 'kB',
    measure: () => visit(weigh),
  },
  {
    name: 'Sign-in page usable after its first byte, processor slowed four times',
    budget: 1500,
    unit: 'ms',
    measure: () => visit(time),
  },
]
