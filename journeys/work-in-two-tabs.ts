/*
 * Works in several tabs of one browser, which share their login and their network. Timers started
 * offline in two tabs must both reach the server, though one tab is closed before the network is
 * back. Then a third tab tries to log out, and is held back first by unsent work and next by an
 * open form in another tab. Once neither is left, logging out must reach both tabs.
 */
import type { Page } from 'playwright-core'
import { expectSoon, GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { LOST_NETWORK } from './phone'
import { buttonOf, chooseCard, ORGANIZATION, press } from './steps'

const TASKS = ['As-built drawings', 'Have the transmitters at Ribblehead turned down for the climb']

const startTimer = async (page: Page) => {
  await press(page, 'Start timer')
  await buttonOf(page, 'Pause').waitFor()
}

/** Both are without a network, and each begins something of its own. */
export const workInTwoTabs: Journey = {
  name: 'Work offline in two tabs of a browser, and log out of both',
  provokes: [...LOST_NETWORK, ...GONE],
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, 'Mast strengthening 2026')
    await open('/app/projects/tasks')
    const tasks = page.url()
    const other = await page.context().newPage()
    await other.goto(tasks)
    // The index pairs each tab with its own task: page takes the first, other the second.
    for (const [at, tab] of [page, other].entries()) {
      await tab.locator('.TaskItem:visible', { hasText: TASKS[at] }).click()
      await buttonOf(tab, 'Start timer').waitFor()
    }

    await page.context().setOffline(true)
    for (const tab of [page, other]) await startTimer(tab)
    // The device has time to keep them.
    await page.waitForTimeout(1000)
    // Closed while still offline, so its timer can only be sent by the tab that remains.
    await other.close()
    await page.context().setOffline(false)
    await page.reload()
    // The id is looked for anywhere in the stored timers, whatever their shape.
    const isKnown = (task = '') =>
      JSON.stringify(server.read('active-timers')).includes(server.idOf('tasks', task) as string)
    await expectSoon(() => TASKS.every(isKnown), 'the times of both tabs on the server')

    const settings = await page.context().newPage()
    // Opened while there is a network, since a new tab could not load the page from the server
    // without one.
    await settings.goto(`${server.url}/#/app/settings`)
    await buttonOf(settings, 'Log Out').waitFor()
    await page.context().setOffline(true)
    // Paused offline, so there is work that the server has not got when Log Out is pressed.
    await press(page, 'Pause')
    await buttonOf(page, 'Resume').waitFor()
    await press(settings, 'Log Out')
    await settings.getByText('of work is not sent yet').waitFor()
    await press(settings, 'Cancel')

    await page.context().setOffline(false)
    await page.goto(tasks)
    await press(page, 'Add task')
    await page.getByLabel('Name').last().fill('Half a task')
    await press(settings, 'Log Out')
    await settings.getByText('is still open in the app').waitFor()
    await press(settings, 'Cancel')
    await press(page, 'Cancel')

    await press(settings, 'Log Out')
    for (const tab of [page, settings]) await tab.locator('.AuthForm').waitFor()
  },
}
