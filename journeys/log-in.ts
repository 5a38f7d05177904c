import type { Page } from 'playwright-core'
import { SAMPLE_PASSWORD } from '../services/sample-data'
import type { Visit } from './journey'
import { press } from './steps'

/** Signs a sample member in on the page that the app opened with. */
export async function logIn(
  page: Page,
  email = 'ines.okafor@example.com',
  password = SAMPLE_PASSWORD,
) {
  await page.locator('input[type=email]').fill(email)
  await page.locator('input[type=password]').fill(password)
  await page.keyboard.press('Enter')
  await page.locator('.MainMenu').waitFor({ state: 'attached' })
}

/** Ends on a new page. */
export async function logOut({ page, open }: Pick<Visit, 'page' | 'open'>) {
  await open('/app/settings')
  const reloaded = page.waitForEvent('load')
  await press(page, 'Log Out')
  await reloaded
}

/** Waits until the app shows whose it is now. */
export const seeMember = (page: Page, name: string) =>
  page.locator('.MainMenu__header__name', { hasText: name }).waitFor()
