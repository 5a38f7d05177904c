import type { Page } from 'playwright-core'
import { PATIENCE } from './journey'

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
