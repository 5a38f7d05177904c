import type { Page } from 'playwright-core'

/** The company of the sample data. */
export const ORGANIZATION = 'Calder Valley Field Services'

/** In ms: no double tap any more, and in time for a button that takes its question back. */
export const TWO_PRESSES = 800

/** Of several with one name the one on top, as in a dialog. */
export const buttonOf = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()

export const press = (page: Page, name: string) => buttonOf(page, name).click()

/** Opens an organization or a project where they are listed. */
export const chooseCard = (page: Page, name: string) =>
  page.locator('.card-name:visible', { hasText: name }).click()

/** Of the menu that has just opened. */
export const chooseEntry = (page: Page, entry: string) =>
  page.locator('ion-action-sheet').getByText(entry, { exact: true }).click()
