/*
 * Swipes from panel to panel on a page as wide as a phone, by touch events sent through the
 * DevTools protocol, and reads the active tab after each swipe. Four swipes to the right lead from
 * the data tags round to the data tags again.
 */
import type { Page } from 'playwright-core'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION, PHONE } from './steps'

const WAY = 280
const STEPS = 12

/** As a finger does it, which the browser may take for its way back. */
async function swipeRight(page: Page, y: number) {
  const phone = await page.context().newCDPSession(page)
  // An end of touch carries no points, so x is left out there.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: x ? [{ x, y }] : [] })
  await phone.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  await touch('touchStart', 60)
  for (let step = 1; step <= STEPS; step++) {
    // The finger goes from 60 to 340 in twelve steps, the first to about 83, and so stays within
    // the 390 of the phone's width.
    await touch('touchMove', 60 + (WAY * step) / STEPS)
    await page.waitForTimeout(10)
  }
  await touch('touchEnd')
}

/** One panel after the other, the first of them backwards. */
export const swipeThroughAnAsset: Journey = {
  name: 'Swipe through the panels of an asset, and stay on its page',
  async walk({ page, open }) {
    await page.setViewportSize(PHONE)
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, 'Mast strengthening 2026')
    await page.locator('.card:visible', { hasText: 'Scar Top mast' }).getByText('Overview').click()
    const tabs = page.locator('.SlideBox__tabs:visible')
    await page.locator('.AssetTags:visible').getByText('Meter number').waitFor()
    await tabs.evaluate((element) => element.scrollIntoView())
    for (const shown of ['Requirements', 'Tasks', 'Activity Feed', 'Data Tags']) {
      await swipeRight(page, 240)
      const current = tabs.locator('.NavigationBar__link_active')
      // The tab is asked repeatedly, as it may change only after the swipe has ended.
      await expectSoon(async () => (await current.textContent()) === shown, `the panel "${shown}"`)
    }
  },
}
