import type { Locator, Page } from 'playwright-core'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION, PHONE, press } from './steps'

/** In ms, from the tap until a page says why it shows nothing. */
const PATIENCE = 5000

/** What these show comes from the API. */
const LISTS = [
  'home',
  'chat',
  'projects/tasks',
  'projects/asset-tasks',
  'projects/assets-list',
  'projects/manage-assets',
  'personnel',
  'calendar',
]
/** These live on the realtime database, which fails only with the network. */
const LIVE = [
  'my-feed',
  'projects/activity-feed',
  'personnel/manage-team-types',
  'personnel/manage-members',
  'forms',
]

const go = (page: Page, route: string) =>
  page.evaluate((hash) => {
    location.hash = hash
  }, `/app/${route}`)

const retryOf = (page: Page) => page.locator('.StatusOverlay__retry:visible')

/** Every page says soon what is the matter, always with the way on. */
async function expectFaces(page: Page, routes: readonly string[]) {
  for (const route of routes) {
    await go(page, route)
    // The page before it goes first.
    await page.waitForTimeout(700)
    const isTold = await retryOf(page)
      .first()
      .waitFor({ timeout: PATIENCE })
      .then(
        () => true,
        () => false,
      )
    expectSeen(isTold, `"Retry" on the page ${route}`)
  }
}

/** What is late takes no place from what can be tapped. */
async function expectToStay(page: Page, route: string, what: string, late: Locator) {
  await go(page, route)
  const place = page.locator(what).filter({ visible: true }).first()
  await place.waitFor()
  const findTop = async () => (await place.boundingBox())?.y
  const top = await findTop()
  await page.context().setOffline(true)
  await late.first().waitFor()
  expectSeen((await findTop()) === top, `${what} of the page ${route} in its place`)
  await page.context().setOffline(false)
}

/** Pages that were never open before, while nothing can be read. */
export const seeHowThingsStand: Journey = {
  name: 'See how things stand while the server fails',
  provokes: [/50\d/, /ERR_INTERNET_DISCONNECTED/],
  async walk({ page, open, openElsewhere, server }) {
    const enter = async (visitor: Page) => {
      await logIn(visitor)
      await chooseCard(visitor, ORGANIZATION)
      await chooseCard(visitor, 'Mast strengthening 2026')
      await visitor.locator('.AppNavigation__heading:visible', { hasText: 'Assets' }).waitFor()
      // By then the code of all pages is here.
      await visitor.waitForTimeout(3000)
    }
    await open('/app/organizations')
    await enter(page)
    server.addFault({ path: '/api', status: 500, times: 1e6 })
    await expectFaces(page, [...LISTS, 'projects/tasks'])
    server.clearFaults()
    await press(page, 'Retry')
    await page.locator('.TaskItem:visible').first().waitFor({ timeout: PATIENCE })

    const elsewhere = await openElsewhere('/app/organizations')
    await enter(elsewhere)
    await elsewhere.context().setOffline(true)
    await expectFaces(elsewhere, [...LISTS, ...LIVE])
    await elsewhere.context().setOffline(false)
    await retryOf(elsewhere).first().waitFor({ state: 'hidden', timeout: PATIENCE })
    const route = 'personnel/manage-members'
    await expectToStay(elsewhere, route, 'page-outlet .item', retryOf(elsewhere))
    await elsewhere.setViewportSize(PHONE)
    const notice = elsewhere.getByText('You are offline')
    await expectToStay(elsewhere, 'forms', '.button-floating', notice)
  },
}
