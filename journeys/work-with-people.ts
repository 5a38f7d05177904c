import type { Page } from 'playwright-core'
import { expectSoon, GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseEntry, ORGANIZATION, press } from './steps'

const chooseOption = async (page: Page, entry: string) => {
  await press(page, 'Options')
  await chooseEntry(page, entry)
}

/** A contact and a team, from their making to their end. */
export const workWithPeople: Journey = {
  name: 'Add a contact, edit it in place, and give a team its members',
  provokes: GONE,
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page)
    await page.locator('.card', { hasText: ORGANIZATION }).click()
    await page.getByRole('link', { name: 'Personnel' }).click()
    await page.locator('.PeopleItem').first().waitFor()

    await chooseOption(page, 'Add Contact')
    await page.getByLabel('Display name').fill('Ann Lee')
    await page.getByLabel('Role').fill('Welder')
    await page.keyboard.press('Enter')
    await page.getByText('Added Ann Lee!').waitFor()

    const ann = page.locator('.PeopleItem', { hasText: 'Ann Lee' })
    await ann.click()
    const role = page.getByPlaceholder('Role')
    await press(page, 'Edit')
    await role.fill('Never saved')
    page.once('dialog', (question) => question.accept())
    await press(page, 'Back')
    await ann.click()
    await page.locator('.ProfileCover').getByText('Welder').waitFor()
    await press(page, 'Edit')
    await role.fill('Steel fitter')
    await press(page, 'Save')
    await role.waitFor({ state: 'detached' })
    await expectSoon(
      () => server.read(`personnel/${server.idOf('personnel', 'Ann Lee')}/role`) === 'Steel fitter',
      'her new role on the server',
    )

    await press(page, 'Back')
    await ann.waitFor()
    await chooseOption(page, 'Add Crew')
    await page.getByPlaceholder('Enter a name').fill('South crew')
    const dialog = page.locator('form-dialog')
    await dialog.getByPlaceholder('Search').fill('ann lee')
    await dialog.locator('.PeopleItem', { hasText: 'Ann Lee' }).click()
    await press(page, 'Save')
    await page.getByText('Member Added!').waitFor()

    const team = page.locator('.PeopleItem', { hasText: 'South crew' })
    await team.click()
    await page.locator('.PeopleItem:visible', { hasText: 'Steel fitter' }).waitFor()
    await chooseOption(page, 'Delete')
    await press(page, 'OK')
    await page.locator('.PeopleItem', { hasText: 'Coast crew' }).waitFor()
    await team.waitFor({ state: 'detached' })
  },
}
