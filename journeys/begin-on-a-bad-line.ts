/*
 * Breaks the connection while code is still loading, once for a followed link and once for a page
 * opened from the menu, and expects both to recover.
 */
import { openSlowLine } from '../bench/slow-line'
import type { Journey, Visit } from './journey'
import { expectSeen } from './journey'
import { logIn } from './log-in'
import { press, titled } from './steps'

/** The first page is one whose code comes after the app's own. */
async function followLink({ openElsewhere, server }: Visit) {
  const line = await openSlowLine(server.port)
  try {
    const page = await openElsewhere()
    // The line dies before the request goes on, so this script cannot arrive. `times: 1` leaves
    // later requests alone, which lets the page recover after `revive`.
    await page.route(
      ({ href }) => href.startsWith(line.url) && /assets\/(?!index|rolldown).*\.js/.test(href),
      (route) => {
        line.die()
        return route.continue()
      },
      { times: 1 },
    )
    // Waits only until the answer begins, as the page may not finish loading on a dead line.
    await page.goto(`${line.url}/#/invitation-login/spent`, { waitUntil: 'commit' })
    await page.getByText('The server could not be reached.').waitFor()
    line.revive()
    await page.getByText('Invite code is invalid or does not exist.').waitFor()
  } finally {
    line.close()
  }
}

/** Some browsers never open what needs a script that was missing once. */
async function openSettings({ page, open }: Visit) {
  const lost: string[] = []
  // Listens from before the first load, so that a script lost at any point of this visit is
  // counted.
  page.on('requestfailed', (request) => {
    if (request.resourceType() === 'script') lost.push(request.url())
  })
  await open()
  await logIn(page)
  await page.context().setOffline(true)
  await page.locator('.MainMenu').getByText('Settings').click()
  await page.getByText('Retry').first().waitFor()
  await page.context().setOffline(false)
  await press(page, 'Retry')
  await titled(page, 'Settings')
  expectSeen(!lost.length, `no script asked for in vain: ${lost}`)
}

export const beginOnABadLine: Journey = {
  name: 'Begin while the network breaks, before all code is there',
  provokes: [/ERR_/, /Client is offline/],
  async walk(visit) {
    await Promise.all([followLink(visit), openSettings(visit)])
  },
}
