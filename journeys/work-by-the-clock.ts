import type { Page } from 'playwright-core'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { becomePhone, LOST_NETWORK } from './phone'
import { setClock } from './set-clock'
import { buttonOf, chooseCard, ORGANIZATION, press } from './steps'

const TASK = 'As-built drawings'

const HOUR = 3_600_000
/** In ms. Nobody knows the server's time better. */
const INEXACT = 5000

const seen = (page: Page, name: string) => buttonOf(page, name).waitFor()

interface Entry {
  start: number
  end: number
  target: { id: string }
}

/**
 * The timer is started where there is no network, on a phone whose clock is hours ahead. That is corrected
 * while it runs, and the timer is paused on another device.
 */
export const workByTheClock: Journey = {
  name: 'Time some work offline and on two devices, and find it in the time log',
  provokes: LOST_NETWORK,
  async walk({ page, open, openElsewhere, server }) {
    const phone = await becomePhone(page, server.url)
    await setClock(page, 3 * HOUR)
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, 'Mast strengthening 2026')
    await open('/app/projects/tasks')
    await page.locator('.TaskItem:visible', { hasText: TASK }).click()
    await seen(page, 'Start timer')
    const begun = Date.now()

    await phone.setOnline(false)
    await press(page, 'Start timer')
    await seen(page, 'Pause')
    // The device has time to keep it.
    await page.waitForTimeout(1000)
    await page.reload()
    await seen(page, 'Pause')
    await phone.setOnline(true)

    const elsewhere = await openElsewhere('/app/home')
    await logIn(elsewhere)
    await elsewhere.locator('.ActiveTimerItem:visible', { hasText: TASK }).waitFor()

    await setClock(page, 0)
    const shown = await page.locator('.timer-clock:visible').innerText()
    expectSeen(/^0\d:\d\d$/.test(shown), `some minutes of work, not ${shown}`)

    // Paused just as the phone, which has started offline, finds its network again.
    await phone.setOnline(false)
    await page.reload()
    await seen(page, 'Pause')
    await phone.setOnline(true)
    await press(elsewhere, 'Pause')
    await seen(page, 'Resume')
    const most = Date.now() - begun
    await press(page, 'Stop')
    await seen(page, 'Start timer')

    await page.getByRole('link', { name: 'Time Log' }).filter({ visible: true }).click()
    await page.locator('.TimerLogItem:visible', { hasText: 'Ines Okafor' }).waitFor()
    const entries = Object.values(server.read('timer-activities') as Record<string, Entry>)
    const [work, ...others] = entries.filter(
      ({ target }) => target.id === server.idOf('tasks', TASK),
    )
    const { start = 0, end = 0 } = work ?? {}
    expectSeen(
      others.length === 0 && end - start > 1000 && end - start <= most + INEXACT,
      'one entry with the time worked',
    )
    expectSeen(Math.abs(start - begun) < HOUR, 'the true time of its begin')
  },
}
