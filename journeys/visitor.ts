import type { Browser, ConsoleMessage, Page, Request } from 'playwright-core'
import { expectSoon, PATIENCE } from './journey'
import { DESKTOP } from './steps'

/** A page on its way in or out, or a moment in which the app takes no taps. */
const MOVING = '.click-block, .awaits-page, .ion-page[style*="pointer-events: none"]'

const movingOn = (page: Page) => page.locator(MOVING).filter({ visible: true }).first()

/** An address that is opened while the app still goes where a tap has led loses against that. */
export const untilStill = (page: Page) => movingOn(page).waitFor({ state: 'hidden' })

/** In ms: an app that is never idle goes on with the next piece after three seconds. */
const LONGEST_PAUSE = 4000

/** The code of pages that were not opened yet is fetched piece by piece, whenever the app is idle. */
export async function untilFetchedAhead(page: Page) {
  let latest = Date.now()
  const note = (request: Request) => {
    if (request.resourceType() === 'script') latest = Date.now()
  }
  page.on('request', note)
  await expectSoon(() => Date.now() - latest > LONGEST_PAUSE, 'all code to be there')
  page.off('request', note)
}

const describe = (entry: ConsoleMessage) => `${entry.text()} (${entry.location().url})`

/**
 * A browser of somebody's own, which tells what goes wrong in its pages. Like a person, it touches
 * nothing before what it looks at has come to rest: else it might hit the page that leaves.
 */
export async function openVisitor(
  browser: Browser,
  tellFault: (fault: string) => void,
  timezoneId?: string,
) {
  const context = await browser.newContext({ viewport: DESKTOP, timezoneId })
  context.setDefaultTimeout(PATIENCE)
  context.on('page', (page) => page.addLocatorHandler(movingOn(page), async () => {}))
  context.on('weberror', (fault) => tellFault(`Uncaught ${fault.error().stack}`))
  context.on('console', (entry) => entry.type() === 'error' && tellFault(describe(entry)))
  return context.newPage()
}
