import type { Page } from 'playwright-core'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'

const titled = (page: Page, title: string) =>
  page.waitForFunction((expected) => document.title === expected, title)

/** All that the app keeps on the device, as one text. */
const readDevice = async (page: Page) =>
  JSON.stringify(await page.context().storageState({ indexedDB: true }))

/** An invitation leads to this form. */
const openSignUp = (page: Page) =>
  page.evaluate(() => {
    const { angular } = window as unknown as { angular: typeof import('angular') }
    const injector = angular.element(document.body).injector()
    injector
      .get<{ dispatch(action: object): void }>('$ngRedux')
      .dispatch({ type: '@@authModal/SHOW_MODAL', payload: { initialMode: 'SIGNUP' } })
  })

/** Two members, one after the other, on one device. */
export const comeAndGo: Journey = {
  name: 'Log in, stay, log out and leave nothing to the next member',
  async walk({ page, open }) {
    await open('/app/settings')
    await page.locator('input[type=email]').fill('ines.okafor@example.com')
    await page.locator('input[type=password]').fill('guessed')
    await page.keyboard.press('Enter')
    await page.getByRole('alert').getByText('Wrong email or password.').waitFor()
    await logIn(page)
    await titled(page, 'Settings')

    await page.reload()
    await page.getByText('Log Out').waitFor()
    expectSeen((await readDevice(page)).includes('Ines'), "the member's records on the device")

    const reloaded = page.waitForEvent('load')
    await page.getByText('Log Out').click()
    await reloaded
    await page.locator('input[type=email]').waitFor()
    const left = await readDevice(page)
    expectSeen(!/Ines|eyJ/.test(left), `nothing of the member on the device, not ${left}`)

    await page.locator('.AuthForm__close').click()
    await page.locator('.AuthForm').waitFor({ state: 'detached' })
    await openSignUp(page)
    for (const [name, value] of Object.entries({
      email: 'ada.field@example.com',
      password: 'up-the-mast',
      passwordConfirm: 'up-the-mast',
      firstName: 'Ada',
      lastName: 'Field',
    }))
      await page.locator(`input[name=${name}]`).fill(value)
    await page.getByRole('checkbox').check()
    await page.locator('.AuthForm__okay').click()
    await page.getByText('Welcome, Ada Field').waitFor()
  },
}
