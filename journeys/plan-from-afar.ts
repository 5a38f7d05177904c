/*
 * Plans a task's day and duration in one time zone, then opens and changes the same task in
 * another. The first browser picks the 15th and 1.5 hours, and the journey waits until the server
 * has both. The second must show the 15th in its pin, in the task and in the dialog, and then
 * changes nothing but the duration. The stored moment is kept from before that change and compared
 * after it.
 */
import type { Page } from 'playwright-core'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION, press } from './steps'

const TASK = 'Rescue plan for three sites'

interface Schedule {
  scheduled: number
  useTime: boolean
  duration: number
}

const openSchedule = async (page: Page) => {
  await page.locator('.fact:visible').first().click()
  await page.locator('form-dialog date-picker').first().waitFor()
}
const seeDue = (page: Page, day: RegExp) =>
  page.locator('form-dialog date-picker', { hasText: day }).waitFor()

/** One plans in Los Angeles, the other in Auckland, where it is another day most of the time. */
export const planFromAfar: Journey = {
  name: 'Plan a day far away, and see the same day on every screen',
  async walk({ openElsewhere, server }) {
    // Reads the server's record anew on each call, so a check that is repeated sees later saves.
    const schedule = () => server.read(`tasks/${server.idOf('tasks', TASK)}`) as unknown as Schedule
    const goTo = (page: Page, route: string) => page.goto(`${server.url}/#${route}`)

    const west = await openElsewhere('/app/organizations', 'America/Los_Angeles')
    await logIn(west)
    await chooseCard(west, ORGANIZATION)
    await chooseCard(west, 'Mast strengthening 2026')
    await west.locator('.AppNavigation__heading:visible', { hasText: 'Assets' }).waitFor()
    await goTo(west, '/app/projects/tasks')
    await west.locator('.TaskItem:visible', { hasText: TASK }).click()
    await openSchedule(west)
    await west.locator('form-dialog date-picker').first().click()
    // The pattern is anchored so that the button's whole text must be 15, and `:enabled` passes
    // over days that cannot be chosen.
    await west.locator('.datepicker td button:enabled', { hasText: /^15$/ }).click()
    await press(west, 'Set')
    // A comma is the decimal mark here: 1,5 hours must arrive as 90 minutes.
    await west.locator('form-dialog task-duration input').fill('1,5')
    await seeDue(west, /\/15\//)
    await press(west, 'Save')
    // Returns a check to be run later, not a result. The day is taken in UTC, so it does not
    // depend on the time zone of the machine that runs the journey.
    const isPlanned = (minutes: number) => () =>
      schedule().duration === minutes && new Date(schedule().scheduled).getUTCDate() === 15
    await expectSoon(isPlanned(90), 'the day, and an hour and a half, on the server')
    // Taken once the first save has arrived and before the second browser changes the task;
    // otherwise there would be nothing to compare with at the end.
    const { scheduled } = schedule()

    const east = await openElsewhere('/app/home', 'Pacific/Auckland')
    await logIn(east)
    const pin = east.locator('.UserPin:visible', { hasText: TASK })
    await pin.locator('.UserPin__date', { hasText: /\/15$/ }).waitFor()
    await pin.locator('.UserPin__text').click()
    await east.locator('.fact:visible', { hasText: / 15, / }).waitFor()
    await openSchedule(east)
    await seeDue(east, /\/15\//)
    await east.locator('form-dialog task-duration input').fill('2')
    await press(east, 'Save')
    await expectSoon(isPlanned(120), 'two hours on the server')
    // Stricter than `isPlanned`, which would still pass if the moment moved by some hours within
    // the 15th.
    expectSeen(schedule().scheduled === scheduled, 'the day left alone by another change')
  },
}
