import type { Locator, Page } from 'playwright-core'
import { PATIENCE } from './journey'

export const PHONE = { width: 390, height: 844 }
export const DESKTOP = { width: 1280, height: 800 }

/** The company of the sample data. */
export const ORGANIZATION = 'Calder Valley Field Services'

/** In ms: no double tap any more, and in time for a button that takes its question back. */
export const TWO_PRESSES = 800

/** Of several with one name the one on top, as in a dialog. */
export const buttonOf = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()

/** In ms. */
const BEFORE_ANOTHER_LOOK = 5000

/** A button that was found on a page which leaves is looked for anew on the next. */
export async function press(page: Page, name: string) {
  const end = Date.now() + PATIENCE
  for (;;)
    try {
      return await buttonOf(page, name).click({ timeout: BEFORE_ANOTHER_LOOK })
    } catch (error) {
      if (Date.now() > end) throw error
    }
}

/** Opens an organization or a project where they are listed. */
export const chooseCard = (page: Page, name: string) =>
  page.locator('.card-name:visible', { hasText: name }).click()

/** Of the menu that has just opened. */
export const chooseEntry = (page: Page, entry: string) =>
  page.locator('ion-action-sheet').getByText(entry, { exact: true }).click()

/** Waits until the browser's own title says where it is. */
export const titled = (page: Page, title: string) =>
  page.waitForFunction((expected) => document.title === expected, title)

export const taskOf = (page: Page, name: string) =>
  page.locator('.TaskItem:visible', { hasText: name })

/** Of a row, or of the head of a page. */
export const setStatus = async (page: Page, of: Locator, status: string) => {
  await of.locator('.StatusSelector').click()
  await page.locator('ion-popover').getByText(status, { exact: true }).click()
}
export const hasStatus = (of: Locator, status: string) =>
  of.getByTitle(status, { exact: true }).waitFor()
