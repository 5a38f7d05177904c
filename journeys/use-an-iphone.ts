/*
 * Runs the app as on an iPhone and measures whether headings, fields and buttons stay clear of the
 * clock above and the keyboard below. No real keyboard opens in this browser, so the journey sends
 * the event that tells of one and passes the same height to the measuring. At the end the app is
 * started afresh with a tapped push waiting, and has to open the chat and leave it open.
 */
import type { Locator, Page } from 'playwright-core'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { becomePhone, CLOCK_HEIGHT } from './phone'
import { buttonOf, chooseCard, ORGANIZATION, press } from './steps'

/** In ms: by then the app has started, and nothing closes a dialog any more. */
const A_LOOK = 2000

const KEYBOARD_HEIGHT = 336

const openKeyboard = (page: Page) =>
  page.evaluate((keyboardHeight) => {
    window.dispatchEvent(Object.assign(new Event('keyboardDidShow'), { keyboardHeight }))
  }, KEYBOARD_HEIGHT)

/** Waits until what a place says can be read between the clock and the keyboard. */
const seeClear = (place: Locator, keyboardHeight = 0) =>
  expectSoon(
    () =>
      place.evaluate(
        (element, [top, covered]) => {
          // The words are measured rather than their box, whose padding may well lie under the
          // clock. An element without text, such as an input, is measured itself.
          const words = document.createRange()
          words.selectNodeContents(element)
          const { top: start, bottom: end } = (
            element.textContent ? words : element
          ).getBoundingClientRect()
          // In a window 844 high with the keyboard at 336, the words must end at 508 or above.
          return start >= top && end <= window.innerHeight - covered
        },
        [CLOCK_HEIGHT, keyboardHeight] as const,
      ),
    `${place} clear of the clock and the keyboard`,
  )

export const useAnIPhone: Journey = {
  name: 'Use an iPhone, whose clock and keyboard lie over the page, and which opens the app for a push',
  async walk({ page, open, server }) {
    await becomePhone(page, server.url, 'IOS')
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, 'Mast strengthening 2026')
    await open('/app/projects/tasks')
    await press(page, 'Filter list')
    await seeClear(page.locator('.ModalHeader', { hasText: 'Filters' }))
    await press(page, 'Cancel')

    await press(page, 'Add task')
    const duration = page.getByLabel('Duration').first()
    await duration.click()
    await openKeyboard(page)
    await seeClear(duration, KEYBOARD_HEIGHT)
    await seeClear(buttonOf(page, 'Save'), KEYBOARD_HEIGHT)
    await seeClear(page.locator('.ModalHeader', { hasText: 'Create task' }))
    await press(page, 'Cancel')

    await press(page, 'Project Chat')
    await seeClear(buttonOf(page, 'Close'))

    const targetId = server.idOf('projects', 'Coast lights to LED')
    await page.evaluate(
      (push) => sessionStorage.setItem('tapped-push', push),
      JSON.stringify({ additionalData: { type: 'chat', targetId } }),
    )
    // A change of the hash alone would not load the app again, so the page leaves first. What is
    // in sessionStorage outlasts this, as the tab stays the same.
    await page.goto('about:blank')
    await open()
    await page.getByText('Do we have the new lamps?').waitFor()
    await page.waitForTimeout(A_LOOK)
    await seeClear(buttonOf(page, 'Close'))
  },
}
