import type { Page } from 'playwright-core'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION } from './steps'

const PROJECT = 'Coast lights to LED'

const headed = (page: Page, heading: string) =>
  page.locator('.AppNavigation__heading:visible', { hasText: heading }).waitFor()
/** While one page slides over another, the newer one stands last. */
const search = (page: Page, text: string) =>
  page.locator('input[type=search]:visible').last().fill(text)
const names = (page: Page) => page.locator('.card-name:visible').allInnerTexts()
const goBack = (page: Page) =>
  page.locator('.AppNavigation__heading:visible [title=Back]').last().click()

/** From the organizations down to the assets of a project, and again after a reload. */
export const chooseWhereToWork: Journey = {
  name: 'Choose where to work',
  async walk({ page, open, openElsewhere }) {
    await open('/app/organizations')
    await logIn(page)
    await headed(page, 'Organizations')
    await chooseCard(page, ORGANIZATION)
    await headed(page, `${ORGANIZATION} / Projects`)

    await search(page, 'ROAD site')
    await expectSoon(
      async () => String(await names(page)) === 'Site 2 access road,Site 10 access road',
      'the projects that hold both words, in the order of their numbers',
    )
    await search(page, '')
    await chooseCard(page, PROJECT)
    await headed(page, `${PROJECT} / Assets`)
    await goBack(page)
    await headed(page, `${ORGANIZATION} / Projects`)

    await page.reload()
    await headed(page, `${ORGANIZATION} / Projects`)
    await open('/app/projects/assets')
    await headed(page, `${PROJECT} / Assets`)

    const elsewhere = await openElsewhere('/app/projects')
    await logIn(elsewhere)
    await headed(elsewhere, `${ORGANIZATION} / Projects`)
  },
}
