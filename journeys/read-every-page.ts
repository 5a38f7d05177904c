/*
 * Opens the app's pages one by one and runs axe-core on them in a light and a dark theme. Pages
 * not meant for members are read first, in the journey's own page; those of members are then
 * shared out among four browsers, two for each width. `read` goes to a page, audits it, and does
 * the same for what its buttons open. Faults are gathered in one set and reported together at the
 * end, so one bad page does not hide the others.
 */
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { chooseAll, findRecords, goTo, isOfMembers, listPages } from './every-page'
import { expectSeen, GONE, type Journey } from './journey'

const WIDTHS = [1280, 390]

const STATUS = '[aria-haspopup=menu]'
const EDIT = '.detail-edit'

/** What opens from a page, by the buttons that open it: each kind of dialog, menu and list once. */
const OPENED: Record<string, string[]> = {
  'app.projects.tasks': ['[title=Options]', '[title="Filter list"]', EDIT],
  'app.projects.tasks-requirements': [STATUS, '.fact'],
  'app.projects.file-requirements-details': ['.CommentIndicator'],
  'app.members-manage': ['.button-primary'],
}
const OVERLAYS = '[role=dialog], [role=alertdialog], ion-popover'

/** The auditor's own program, which only this journey needs. */
const readAuditor = () => readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/**
 * The shape of `window` once the auditor's source has been evaluated in the page; `audit` relies
 * on that having happened.
 */
interface Tools {
  axe: typeof import('axe-core')
}

/** What moves has other colours than it comes to rest with. */
const untilPainted = (page: Page) =>
  page.waitForFunction(() =>
    document.getAnimations().every(({ effect, playState }) => {
      // An endless animation keeps running for good, so waiting for it would end in a timeout. It
      // counts as settled.
      const isEndless = effect?.getComputedTiming().iterations === Number.POSITIVE_INFINITY
      return isEndless || playState !== 'running'
    }),
  )

/** What those would miss who hear the page, or see little. */
async function audit(page: Page, theme: 'light' | 'dark') {
  // Both classes go before one is added, so a page is not left with two themes from the audit
  // before.
  await page.evaluate((theme) => {
    document.body.classList.remove('theme_light', 'theme_dark')
    document.body.classList.add(`theme_${theme}`)
  }, theme)
  await untilPainted(page)
  // The light theme gets the full set of rules but for the zoom. The dark one differs in its
  // colours, so contrast is all that is checked again.
  return page.evaluate(async (isDark) => {
    const { axe } = window as unknown as Tools
    const { violations } = await axe.run({
      resultTypes: ['violations'],
      // Phones do not zoom into the app: its fields and buttons would slip off the screen.
      rules: { 'meta-viewport': { enabled: false } },
      ...(isDark ? { runOnly: 'color-contrast' } : {}),
    })
    // One line for each element, not for each rule: a rule broken by three buttons gives three
    // entries.
    return violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target}`))
  }, theme === 'dark')
}

export const readEveryPage: Journey = {
  name: 'Read every page, by eye and by ear',
  provokes: GONE,
  async walk({ open, openElsewhere, page, server }) {
    const auditor = readAuditor()
    // A set, so a fault found in both themes at the same place and width is listed once.
    const faults = new Set<string>()

    const read = async (reader: Page, name: string) => {
      const width = reader.viewportSize()?.width
      const tell = (found: string[], place = name) => {
        for (const fault of found) faults.add(`${place}, ${width} px: ${fault}`)
      }
      await goTo(reader, name, findRecords(server, name))
      const heading = reader.getByRole('heading', { level: 1 }).first()
      // A missing heading is noted as a fault after ten seconds, and the reading goes on.
      await heading.waitFor({ timeout: 10_000 }).catch(() => tell(['no heading']))
      for (const theme of ['light', 'dark'] as const) tell(await audit(reader, theme))
      // Pages without an entry in `OPENED` skip this. Each overlay must be gone before the next
      // opener is clicked, or it could lie over that button.
      for (const opener of OPENED[name] ?? []) {
        await reader.locator(opener).filter({ visible: true }).first().click()
        await reader.locator(OVERLAYS).filter({ visible: true }).last().waitFor()
        for (const theme of ['light', 'dark'] as const)
          tell(await audit(reader, theme), `${opener} on ${name}`)
        await reader.keyboard.press('Escape')
        await reader
          .locator(OVERLAYS)
          .filter({ visible: true })
          .first()
          .waitFor({ state: 'hidden' })
      }
    }

    await open()
    const pages = await listPages(page)
    expectSeen(pages.length > 50, 'the pages of the app')
    // The source is evaluated as a script and leaves `axe` on the window. It lasts as long as the
    // document does, so a full reload would lose it.
    await page.evaluate(auditor)
    for (const name of pages) if (!isOfMembers(name)) await read(page, name)

    // Each call has a browser of its own, so the parallel readers do not move each other's page.
    const readAll = async (width: number, names: string[]) => {
      const member = await openElsewhere('/app/organizations')
      await member.setViewportSize({ width, height: 844 })
      await chooseAll(member)
      await member.evaluate(auditor)
      for (const name of names) await read(member, name)
    }
    // In their order: what a page shows can depend on the one before.
    const ofMembers = pages.filter(isOfMembers)
    // May be a fraction, which `slice` cuts off the same way in both calls: with 41 pages, 20.5
    // gives the first 20 and then the other 21, with none lost or read twice.
    const half = ofMembers.length / 2
    await Promise.all(
      WIDTHS.flatMap((width) => [
        readAll(width, ofMembers.slice(0, half)),
        readAll(width, ofMembers.slice(half)),
      ]),
    )
    expectSeen(!faults.size, `pages for all:\n${[...faults].join('\n')}`)
  },
}
