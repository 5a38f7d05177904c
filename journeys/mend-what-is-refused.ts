/*
 * Saves forms that cannot be accepted and checks that the member can go on at once: the message is
 * there, the keyboard is in the field concerned and the toast covers neither field nor buttons. A
 * blank and an overlong name come first, then a task that the server itself refuses. The helpers
 * ask repeatedly, because focus and toast may still be moving when the message appears.
 */
import type { Locator, Page } from 'playwright-core'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { buttonOf, chooseCard, DESKTOP, ORGANIZATION, PHONE, press } from './steps'

const hasFocus = (field: Locator) =>
  expectSoon(
    () => field.evaluate((element) => element === document.activeElement),
    `the keyboard in ${field}`,
  )

/** While a toast stands on the page. */
async function isInReach(page: Page, place: Locator) {
  const toast = page.locator('.Toastify__toast').first()
  await toast.waitFor()
  await expectSoon(async () => {
    const [one, other] = [await toast.boundingBox(), await place.boundingBox()]
    // Something without a box is not on screen, so this try fails and another follows.
    if (!one || !other) return false
    // Clear means wholly to one side, above or below; touching edges are allowed. A toast at x 300
    // is beside a field from 100 with a width of 200.
    const isBeside = one.x >= other.x + other.width || one.x + one.width <= other.x
    return isBeside || one.y >= other.y + other.height || one.y + one.height <= other.y
  }, `${place} clear of the toast`)
}

/** What is wrong is said where it can be mended, and no toast lies over that. */
export const mendWhatIsRefused: Journey = {
  name: 'Mend what a form was refused for',
  provokes: [/status(Code)?(:| of) 400\b/],
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await page.getByText('Create new project').click()
    await press(page, 'Save')
    const name = page.getByLabel('Project name')
    await page.getByText('This cannot be blank').waitFor()
    await hasFocus(name)
    await press(page, 'Cancel')

    await chooseCard(page, 'Coast lights to LED')
    await open('/app/projects/tasks')
    await press(page, 'Edit')
    // One character above the limit of 1,000.
    await name.fill('x'.repeat(1001))
    // Saved anew at each size, as the toast may lie elsewhere on a phone.
    for (const size of [PHONE, DESKTOP]) {
      await page.setViewportSize(size)
      await press(page, 'Save')
      await page.getByText('This cannot exceed 1,000 characters').waitFor()
      for (const place of [name, buttonOf(page, 'Cancel')]) await isInReach(page, place)
      await hasFocus(name)
    }
    await name.fill('Coast lights')
    await press(page, 'Save')
    await page.locator('.ProjectViewBanner').getByText('Coast lights').waitFor()

    await press(page, 'Add task')
    await press(page, 'Save')
    const task = page.locator('form-dialog').getByPlaceholder('Task name')
    await page.getByText('This cannot be blank').waitFor()
    await hasFocus(task)
    await task.fill('Paint the railings')
    // Both ways of creating a task get the fault, so it is refused whichever the app takes.
    for (const path of ['/api/tasks', 'queue/tasks/create']) server.addFault({ path, status: 400 })
    await press(page, 'Save')
    // The parent of the button, so that everything beside Cancel has to be clear too.
    await isInReach(page, buttonOf(page, 'Cancel').locator('..'))
    await press(page, 'Cancel')
  },
}
