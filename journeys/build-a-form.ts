/*
 * Takes one form through its whole life: a refused save, a first version, a new order, two
 * conflicts with changes made elsewhere, and deletion. The page is driven as a user would, while
 * the server's data is read to prove what was stored and written to play the other editor. The
 * steps depend on each other, since the number of versions, the order of the cards and the count
 * of browser questions carry over to later checks.
 */
import type { Page } from 'playwright-core'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { ORGANIZATION, press } from './steps'

const toast = (page: Page, text: string) => page.getByText(text, { exact: true }).waitFor()
const openCard = (page: Page, at: number) =>
  page.locator('.FieldCards__row').nth(at).locator('.FieldCard_open')
const namesIn = (page: Page) => page.locator('.FieldCard__name').allInnerTexts()

/** Drags the first card below the second one by its handle. */
async function dragFirstDown(page: Page) {
  const handles = page.locator('.FieldCards__handle')
  await handles.nth(1).waitFor()
  const [from, to] = [await handles.nth(0).boundingBox(), await handles.nth(1).boundingBox()]
  // `boundingBox` gives null for an element that is not visible.
  if (!from || !to) throw new Error('Expected two cards with handles')
  const [x, y] = [from.x + from.width / 2, from.y + from.height / 2]
  await page.mouse.move(x, y)
  await page.mouse.down()
  // Moves straight down in small steps. With handles 40 high at 100 and 180, the mouse goes from
  // 120 to 140 and then to 220, the lower edge of the second handle.
  await page.mouse.move(x, y + 20, { steps: 5 })
  await page.mouse.move(x, to.y + to.height, { steps: 20 })
  await page.mouse.up()
}

/** What was entered is never lost by the way, and every save keeps the questions from before it. */
export const buildAForm: Journey = {
  name: 'Build a form, change it, and find it in the list',
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page)
    await page.locator('.card', { hasText: ORGANIZATION }).click()
    await page.getByTitle('Forms').click()
    await press(page, 'Create Form')

    await page.getByPlaceholder('Title').first().fill('Bridge check')
    const questions: string[] = []
    // With a listener in place each dialog must be answered, or the page hangs. Dismissing keeps
    // the form open, so Save can still be pressed after the back button.
    page.on('dialog', (question) => {
      questions.push(question.message())
      return question.dismiss()
    })
    await page.locator('.ViewHeader__backButton:visible').click()
    await press(page, 'Save')
    await toast(page, 'Validation Errors. Failed to save!')
    expectSeen(questions.length === 1, 'one question before the form is left')

    // In so low a window the nameless question lies out of sight when Save is pressed.
    const size = page.viewportSize()
    await page.setViewportSize({ width: 390, height: 200 })
    await press(page, 'Add Field')
    await openCard(page, 1).getByRole('button', { name: 'Text' }).click()
    await page.locator('ion-popover').getByText('List').click()
    await openCard(page, 1).getByPlaceholder('Title').first().fill('State')
    await page.getByLabel('Item 1').fill('Good')
    await page.getByLabel('Item 1').press('Enter')
    await page.getByLabel('Item 2').fill('Cracks (new) & rust.')
    // The question that has no name yet is far above.
    await press(page, 'Save')
    // Matches only once the refused save has put the focus into the invalid field, so filling it
    // proves that the user is led there.
    const nameless = page.locator('.FieldCards__row [aria-invalid=true]:focus')
    await nameless.fill('Span')
    if (size) await page.setViewportSize(size)
    await press(page, 'Save')
    await toast(page, 'Form Saved!')

    const id = server.idOf('forms', 'Bridge check')
    // A function, because the versions have to be read anew at each check.
    const versions = () => Object.values(server.read(`form-versions/${id}`) ?? {})
    // Saving without a change must not add a version: the new order below is expected to make the
    // second, not the third.
    await press(page, 'Save')
    await toast(page, 'No Changes')
    await openCard(page, 1).getByTitle('Edit').click()
    await page.locator('.FieldCard__name').getByText('State').waitFor()
    await press(page, 'Sort')
    await dragFirstDown(page)
    await page.locator('.FieldCards__row').first().getByText('State').waitFor()
    await press(page, 'Save')
    await expectSoon(() => versions().length === 2, 'the form in its new order on the server')
    expectSeen(
      (await namesIn(page)).join() === 'List: State,Text: Span',
      'the cards in their order',
    )

    const title = page.getByPlaceholder('Title').first()
    await title.fill('Bridge check, yearly')
    // The title changes on the server while another one is still unsaved here, so the save meets a
    // conflict. Choosing a side does not store it yet; that takes the second Save.
    server.write({ [`forms/${id}/title`]: 'Bridge check, monthly' })
    await press(page, 'Save')
    await page.locator('.Conflict', { hasText: 'monthly' }).getByText('yearly').click()
    await press(page, 'Save')
    await expectSoon(
      () => server.read(`forms/${id}/title`) === 'Bridge check, yearly',
      'the title that was chosen of two',
    )

    await page.getByTitle('Edit').filter({ visible: true }).last().click()
    await openCard(page, 1).getByPlaceholder('Title').first().fill('Free span')
    // Copies the latest version to build a rival one. `replace` with a string changes only the
    // first "Span", and `currentVersion` moves to the rival in the same write, so it does not
    // point to a version that is not there.
    const asked = JSON.stringify(versions().at(-1))
    server.write({
      [`form-versions/${id}/theirs`]: JSON.parse(asked.replace('Span', 'Length of the span')),
      [`forms/${id}/currentVersion`]: 'theirs',
    })
    await press(page, 'Save')
    await page
      .locator('.Conflict', { hasText: 'Length of the span' })
      .getByText('Free span')
      .click()
    await press(page, 'Save')
    // The stored version has to be there before the back button is pressed, or leaving could raise
    // a question about unsaved changes.
    await expectSoon(
      () => JSON.stringify(versions()).includes('Free span'),
      'the question that was chosen of two',
    )

    await page.locator('.ViewHeader__backButton:visible').click()
    // Matches the part of the title that both names share, so the same row is found after it is
    // renamed.
    const row = page.locator('.item', { hasText: 'Bridge check' })
    await row.getByText('yearly').waitFor()
    server.write({ [`forms/${id}/title`]: 'Bridge check, monthly' })
    await row.getByText('monthly').waitFor()
    await row.getByTitle('Delete').click()
    await press(page, 'OK')
    await row.waitFor({ state: 'detached' })
    // Still the one question from the start: neither leaving the saved form nor deleting it may
    // open a browser dialog.
    expectSeen(questions.length === 1, 'no further question')
  },
}
