/*
 * Lets the line to the server die under six walkers at once while their browsers still count as
 * online, and checks what the pages show meanwhile and after the line is back. Each walker gets a
 * browser page and a line of its own from come, so one outage does not touch the others. One opens
 * a team from its row, one opens a chat again, and four share one list of pages to visit. The code
 * of pages is fetched ahead before a line dies, because no script could come over it afterwards.
 */
import type { Page } from 'playwright-core'
import { openSlowLine } from '../bench/slow-line'
import type { TestServer } from '../services/test-server'
import { chooseAll, findRecords, goTo } from './every-page'
import { expectSeen, expectSoon, type Journey } from './journey'
import { press, setStatus, taskOf } from './steps'
import { untilFetchedAhead } from './visitor'

/** Pages that were not opened before, one of each kind, and a text of what they are about. */
const PAGES: [name: string, text: string][] = [
  ['app.user-home', 'My Pins'],
  ['app.projects.tasks', 'Before the first climb'],
  ['app.projects.form-requirements-details', 'Supplier'],
  ['app.forms-editor', 'Add Field'],
  ['app.forms', 'Daily site diary'],
  ['app.team-types-manage', 'Inspection team'],
  ['app.user-activity', 'Coast lights to LED'],
  ['app.org-calendar', 'North crew'],
]

const NOTICE = /No network|The server could not be reached\.|An error occurred\./
/**
 * Texts of an empty list. While no answer has come they would claim something that nobody knows
 * yet.
 */
const NOTHING = /No data|none yet|no forms yet|first type/i

/** In ms: an outage is known within fifteen seconds; the machine may do much else. */
const LONGEST_DOUBT = 25_000

/** In ms: a page that its row knows enough of doesn't wait until the outage is known. */
const MOMENT = 8000

const shown = (page: Page, text: string | RegExp) =>
  page.locator('main').getByText(text).filter({ visible: true }).first()

/** Where only the API is silent, what is planned goes by the database. */
async function planByTheQueue(page: Page, server: TestServer) {
  await goTo(page, 'app.projects.tasks', {})
  const task = taskOf(page, 'Agree access with the landowner')
  await task.waitFor()
  // The handler neither answers nor aborts, so a matching request stays pending for good. It is
  // set only once the task is on screen, since loading that may need the API.
  await page.route('**/api/**', () => {})
  await setStatus(page, task, 'In Progress')
  await press(page, 'Add task')
  await page.locator('form-dialog').getByPlaceholder('Task name').fill('Bring a ladder')
  await press(page, 'Save')
  await page.getByText('New Task Saved!').waitFor()
  const id = server.idOf('tasks', 'Agree access')
  const isStored = () => server.read(`tasks/${id}/status`) === 'in_progress'
  await expectSoon(isStored, 'the status to go by the database')
}

export const standOnADeadLine: Journey = {
  name: 'Stand where the line is dead, though the phone has a network',
  provokes: [/net::ERR_/, /Client is offline/],
  async walk({ openElsewhere, server }) {
    // A copy that the four visitors share. shift runs without a pause between looking and taking,
    // so no page is visited twice, and a quick visitor simply takes more of the eight.
    const waiting = [...PAGES]
    const come = async () => {
      const member = await openElsewhere()
      const line = await openSlowLine(server.port)
      await member.goto(`${line.url}/#/app/organizations`)
      await chooseAll(member)
      await untilFetchedAhead(member)
      return { member, line }
    }
    const tapTeam = async () => {
      const { member, line } = await come()
      await goTo(member, 'app.personnel-home', {})
      const row = shown(member, 'North crew')
      await row.waitFor()
      line.die()
      await row.click()
      // MOMENT is shorter than the fifteen seconds an outage may take to be known, so the cover
      // has to come from what is on the device and not from a request that failed.
      await member.locator('.ProfileCover', { hasText: 'North crew' }).waitFor({ timeout: MOMENT })
      await shown(member, NOTICE).waitFor({ timeout: LONGEST_DOUBT })
      line.revive()
      await shown(member, 'Gareth Prosser').waitFor()
      await planByTheQueue(member, server)
      line.close()
    }
    const readChat = async () => {
      const { member, line } = await come()
      await goTo(member, 'app.projects.tasks', findRecords(server, 'app.projects.tasks'))
      const message = member.getByText('The road to Scar Top is closed')
      await shown(member, 'Project Chat').click()
      await message.waitFor()
      await press(member, 'Close')
      // Without this wait the message of the closing chat could pass for that of the chat opened
      // next.
      await message.waitFor({ state: 'detached' })
      line.die()
      await shown(member, 'Project Chat').click()
      await message.waitFor({ timeout: MOMENT })
      line.close()
    }
    const visitAll = async () => {
      const { member, line } = await come()
      for (let next = waiting.shift(); next; next = waiting.shift()) {
        const [name, text] = next
        line.die()
        await goTo(member, name, findRecords(server, name))
        await shown(member, NOTICE).waitFor({ timeout: LONGEST_DOUBT })
        // Looked at only after the notice is there, when the page has settled on what it says
        // without an answer.
        expectSeen(!(await shown(member, NOTHING).isVisible()), `${name} to wait for an answer`)
        line.revive()
        await shown(member, text).waitFor()
      }
      line.close()
    }
    await Promise.all([tapTeam(), readChat(), visitAll(), visitAll(), visitAll(), visitAll()])
  },
}
