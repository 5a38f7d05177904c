/*
 * Does a member's work by keyboard alone, from logging in to deleting a task. reach presses Tab
 * until the target has the focus, and after each press findUnseen checks that the focus can be
 * seen; pressOn then adds Enter. Between these steps the journey checks where the app itself puts
 * the focus: on the title of a new page, into a dialog or menu, and back on what opened it.
 * Because reach goes on from wherever the focus is, a focus that gets lost shows up as a longer
 * way or a failure.
 */
import type { Locator, Page } from 'playwright-core'
import { SAMPLE_PASSWORD } from '../services/sample-data'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { ORGANIZATION, TWO_PRESSES } from './steps'

const hasFocus = (target: Locator) => target.evaluate((it) => it === document.activeElement)

/** What has the keyboard, where no ring around it shows that, nor one around the row or card in it. */
const findUnseen = (page: Page) =>
  page.evaluate(() => {
    const focused = document.activeElement as HTMLElement
    // From the last control the key leads to the browser's own, and from there to the first.
    if (focused === document.body) return
    const { top, bottom } = focused.getBoundingClientRect()
    // An input in a FilterInput may have its ring around the whole of that, so the wrapper is
    // looked at instead.
    const box = (focused.matches('input') && focused.closest('.FilterInput')) || focused
    const isMarked = [box, ...box.querySelectorAll('.item, .card')].some((it) => {
      const { outlineStyle, boxShadow } = getComputedStyle(it)
      return outlineStyle !== 'none' || boxShadow !== 'none'
    })
    // Being partly in view is enough. An element from -10 to 20 passes, one from -30 to -5 does
    // not.
    const isInView = bottom > 0 && top < innerHeight
    // Nothing is returned when all is well, else the start of the markup, by which the failure
    // names the element.
    return isMarked && isInView ? undefined : focused.outerHTML.slice(0, 200)
  })

/** Goes there by the Tab key, through all that lies between. */
async function reach(page: Page, target: Locator, key = 'Tab') {
  await target.waitFor()
  for (let steps = 0; steps < 120; steps += 1) {
    // Asked before the key is pressed, so a target that already has the focus costs no step.
    if (await hasFocus(target)) return
    await page.keyboard.press(key)
    const unseen = await findUnseen(page)
    expectSeen(!unseen, `to see the focus on ${unseen}`)
  }
  throw new Error(`The Tab key does not lead to ${target}`)
}

export const workWithoutAMouse: Journey = {
  name: 'Work without a mouse',
  async walk({ page, open, openElsewhere }) {
    const { keyboard } = page
    // Pages and dialogs may lie over each other, so the last visible match is taken.
    const shown = (target: Locator) => target.filter({ visible: true }).last()
    const button = (name: string) => shown(page.getByRole('button', { name }))
    const row = (text: string) => shown(page.locator('.BaseListItem', { hasText: text }))
    const pressOn = async (target: Locator) => {
      await reach(page, target)
      await keyboard.press('Enter')
    }
    // The count comes first because evaluate would wait for an element that is not there yet,
    // instead of letting expectSoon look again.
    const seeFocusOn = (target: Locator, what: string) =>
      expectSoon(async () => (await target.count()) > 0 && hasFocus(target), `the focus on ${what}`)
    const seeTitle = (title: string) =>
      seeFocusOn(shown(page.locator('h1', { hasText: title })), `the title "${title}"`)

    await open('/app/organizations')
    await seeFocusOn(page.locator('input[type=email]'), 'the first field')
    await keyboard.type('ines.okafor@example.com')
    await keyboard.press('Tab')
    await keyboard.type(SAMPLE_PASSWORD)
    await keyboard.press('Enter')
    await seeTitle('Explore')

    await pressOn(row(ORGANIZATION))
    await pressOn(row('Mast strengthening 2026'))
    await pressOn(row('Bowland Knotts mast').getByRole('button', { name: 'Tasks' }))
    await seeTitle('Tasks')
    await pressOn(row('Photograph all four faces'))
    await seeTitle('Requirements')

    // A day is picked by the arrow keys.
    const schedule = button('Scheduled')
    await pressOn(schedule)
    await pressOn(page.locator('form-dialog date-picker').first())
    const day = page.locator('.MonthGrid [aria-pressed=true]')
    await seeFocusOn(day, 'the present day')
    // One up and two down use both directions and come to one step down from the present day.
    await keyboard.press('ArrowUp')
    await keyboard.press('ArrowDown')
    await keyboard.press('ArrowDown')
    await keyboard.press('Enter')
    await pressOn(button('Set'))
    await pressOn(button('Save'))
    await seeFocusOn(schedule, 'what opened the dialog')

    await pressOn(shown(page.locator('.StatusSelector')))
    await seeFocusOn(page.locator('[role=menuitemradio][aria-checked=true]'), 'the present status')
    await keyboard.press('ArrowDown')
    await keyboard.press('Enter')
    await seeFocusOn(shown(page.locator('.StatusSelector')), 'the status')
    // The button goes with its work.
    await pressOn(button('Start timer'))
    await seeFocusOn(button('Add File Requirement'), 'what follows the button that has gone')

    await pressOn(row('First look at the mast'))
    await seeTitle('Form')
    await pressOn(shown(page.locator('.button-primary', { hasText: 'Edit' })))
    const answer = page.getByLabel('Inspected by')
    // The field is only reached, not pressed on: it takes text, and Enter is left for Save.
    await reach(page, answer)
    await keyboard.type('Ines')
    await pressOn(button('Save'))
    await page.locator('.FormResponse').getByText('Ines').waitFor()

    const chat = button('Requirement Chat')
    await pressOn(chat)
    await seeFocusOn(page.getByPlaceholder('Enter your message here'), 'the new message')
    await keyboard.type('Ready by noon')
    await keyboard.press('Enter')
    await page.locator('.ChatItem', { hasText: 'Ready by noon' }).waitFor()
    // The part after the # is the route, so the second member opens the very page the first is on.
    const elsewhere = await openElsewhere(new URL(page.url()).hash.slice(1))
    await logIn(elsewhere, 'tomas.berg@example.com')
    await elsewhere.getByRole('button', { name: 'Requirement Chat' }).click()
    await elsewhere.getByPlaceholder('Enter your message here').fill('Thank you')
    await elsewhere.keyboard.press('Enter')
    // The first member's focus stays in the chat. An element with the role status is what a screen
    // reader announces without the focus going there.
    await page.getByRole('status').filter({ hasText: 'Tomas Berg: Thank you' }).waitFor()
    await elsewhere.close()
    await keyboard.press('Escape')
    await seeFocusOn(chat, 'what opened the chat')

    const submit = shown(page.locator('.QuickStatusButton'))
    await pressOn(submit)
    // The first Enter brings up a question on the button and the second confirms it. Without the
    // pause of 800 ms the two would count as a double tap.
    await page.waitForTimeout(TWO_PRESSES)
    await keyboard.press('Enter')
    await shown(page.locator('.StatusSelector', { hasText: 'Submitted' })).waitFor()

    await pressOn(button('Back'))
    await seeTitle('Requirements')
    await pressOn(button('Options'))
    // The menu itself has to take the focus, so that the next Tab goes on from there to its
    // entries.
    await seeFocusOn(page.locator('ion-action-sheet'), 'the menu')
    await pressOn(page.getByRole('button', { name: 'Delete Task' }))
    await pressOn(button('OK'))
    await seeTitle('Tasks')
  },
}
