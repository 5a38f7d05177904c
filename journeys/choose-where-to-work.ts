/*
 * Walks from the organizations to the assets of a project and checks by the headings which
 * organization and project are current. It does so after a search, a reload, the app's own Back
 * button, the browser's history, a choice in a second tab and a login elsewhere. The two projects
 * take turns, so that a heading tells which choice counts. The steps build on one another: each
 * expects the choice that the former ones have left.
 */
import type { Page } from 'playwright-core'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION } from './steps'

const PROJECT = 'Coast lights to LED'
const OTHER_PROJECT = 'Yearly height inspection'

const headed = (page: Page, heading: string) =>
  page.locator('.AppNavigation__heading:visible', { hasText: heading }).waitFor()
/** While one page slides over another, the newer one stands last. */
const search = (page: Page, text: string) =>
  page.locator('input[type=search]:visible').last().fill(text)
const names = (page: Page) => page.locator('.card-name:visible').allInnerTexts()
const goBack = (page: Page) =>
  page.locator('.AppNavigation__heading:visible [title=Back]').last().click()

/** From the organizations down to the assets of a project, and again after a reload and by Back. */
export const chooseWhereToWork: Journey = {
  name: 'Choose where to work',
  async walk({ page, open, openElsewhere }) {
    await open('/app/organizations')
    await logIn(page)
    await headed(page, 'Organizations')
    await chooseCard(page, ORGANIZATION)
    await headed(page, `${ORGANIZATION} / Projects`)

    // The words stand in another order and case than in "Site 2 access road". Sorted as plain
    // text, 10 would come before 2.
    await search(page, 'ROAD site')
    await expectSoon(
      async () => String(await names(page)) === 'Site 2 access road,Site 10 access road',
      'the projects that hold both words, in the order of their numbers',
    )
    // The project chosen next has neither word in its name, so the search would keep its card out
    // of sight.
    await search(page, '')
    await chooseCard(page, PROJECT)
    await headed(page, `${PROJECT} / Assets`)
    await goBack(page)
    await headed(page, `${ORGANIZATION} / Projects`)

    await page.reload()
    await headed(page, `${ORGANIZATION} / Projects`)
    await open('/app/projects/assets')
    await headed(page, `${PROJECT} / Assets`)

    // The history now holds the assets of the first project, the list, and then the assets of the
    // other project. Going back twice must bring up the first project again, though the other was
    // chosen later.
    await open('/app/projects')
    await chooseCard(page, OTHER_PROJECT)
    await headed(page, `${OTHER_PROJECT} / Assets`)
    await page.goBack()
    await headed(page, `${ORGANIZATION} / Projects`)
    await page.goBack()
    await headed(page, `${PROJECT} / Assets`)

    // A tab of the same context shares the stored data with the first one. Its address is that of
    // the assets with "/assets" cut off, which is the list of projects.
    const tab = await page.context().newPage()
    await tab.goto(page.url().replace('/assets', ''))
    await chooseCard(tab, OTHER_PROJECT)
    await headed(tab, `${OTHER_PROJECT} / Assets`)
    // The device has time to keep it.
    await tab.waitForTimeout(500)
    // The first tab must come back with its own project, not with the one that the second tab has
    // chosen since.
    await page.reload()
    await headed(page, `${PROJECT} / Assets`)

    // Nobody chooses an organization here after logging in, yet the heading must name the one
    // chosen before.
    const elsewhere = await openElsewhere('/app/projects')
    await logIn(elsewhere)
    await headed(elsewhere, `${ORGANIZATION} / Projects`)
  },
}
