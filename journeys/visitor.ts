import type { Browser, ConsoleMessage, Page } from 'playwright-core'
import { PATIENCE } from './journey'
import { DESKTOP } from './steps'

/** A page on its way in or out, or a moment in which the app takes no taps. */
const MOVING = '.click-block, .awaits-page, .ion-page[style*="pointer-events: none"]'

const movingOn = (page: Page) => page.locator(MOVING).filter({ visible: true }).first()

/** An address that is opened while the app still goes where a tap has led loses against that. */
export const untilStill = (page: Page) => movingOn(page).waitFor({ state: 'hidden' })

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
