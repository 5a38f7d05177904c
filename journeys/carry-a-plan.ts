/*
 * Prints a project's plan, exports it as a file, and imports that file with rows added at its end.
 * The exported text is the base for both imports: the first adds a good row and one that must be
 * refused, the second the good row alone. What the journey ends on are two tasks side by side, the
 * added one and one that the plan had before.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, chooseEntry, ORGANIZATION, press, taskOf } from './steps'

const chooseOption = async (page: Page, entry: string) => {
  await page.locator('.ViewHeader:visible').last().getByTitle('Options').click()
  await chooseEntry(page, entry)
}

/** Printed small, so that a short plan needs several. */
async function countSheets(page: Page) {
  // On the small A6 sheet even a few tasks run over, which the check for more than one sheet
  // relies on.
  const paper = await page.pdf({ format: 'A6' })
  // Read as latin1, each byte becomes one character, so binary parts cannot upset the search. The
  // \b keeps out "/Type /Pages", the node that groups the sheets; no match at all counts as 0.
  return paper.toString('latin1').match(/\/Type \/Page\b/g)?.length ?? 0
}

/** Onto paper, and out to a spreadsheet and back. */
export const carryAPlan: Journey = {
  name: 'Take a plan along as a file, and bring it back changed',
  provokes: [/Some rows are wrong/],
  async walk({ page, open }) {
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, 'Coast lights to LED')
    await page.locator('.AppNavigation__heading:visible', { hasText: 'Assets' }).waitFor()
    await open('/app/projects/tasks')
    await taskOf(page, 'Count the delivered lamps').waitFor()
    expectSeen((await countSheets(page)) > 1, 'the whole plan on paper, not its first sheet alone')

    await chooseOption(page, 'Export Project Data')
    // The waiting starts before OK is pressed, since a download that began earlier would go
    // unnoticed.
    const downloading = page.waitForEvent('download')
    await press(page, 'OK')
    const plan = await readFile(await (await downloading).path(), 'utf8')
    await chooseOption(page, 'Import Project Data')
    const choose = async (...rows: string[]) => {
      // Rows go after the whole exported plan, so what was there before is imported along with
      // them.
      const buffer = Buffer.from([plan, ...rows].join('\r\n'))
      const file = { name: 'plan.csv', mimeType: 'text/csv', buffer }
      await page.locator('.CsvEntry__file input').setInputFiles(file)
      const read = () => page.locator('.CsvEntry__text').inputValue()
      // Save must not come before the chosen file has been read into the text field; its last row
      // at the end of the text shows that it has.
      await expectSoon(async () => (await read()).endsWith(rows.at(-1) ?? ''), 'the file’s text')
      await press(page, 'Save')
    }
    // The second row has one comma more, which leaves the place of the task's name empty and moves
    // the text behind it.
    await choose('Lamps,,Paint the brackets', 'Lamps,,,Without a name')
    await page.locator('.CsvEntry__errors', { hasText: 'Row' }).waitFor()
    await choose('Lamps,,Paint the brackets')
    await taskOf(page, 'Paint the brackets').waitFor()
    await taskOf(page, 'Count the delivered lamps').waitFor()
  },
}
