import { readFileSync } from 'node:fs'
import type angular from 'angular'
import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { expectSeen, GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION } from './steps'
import { untilStill } from './visitor'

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

interface Tools {
  axe: typeof import('axe-core')
  angular: angular.IAngularStatic
}

/** The names of all route states that are pages. */
const listPages = (page: Page) =>
  page.evaluate(() => {
    const { angular } = window as unknown as Tools
    const $state = angular.element(document.body).injector().get('$state')
    return $state.get().flatMap(({ abstract, name }) => (abstract || !name ? [] : name))
  })

/** A record of each kind, for the pages that show one. */
function findRecords(server: TestServer, name: string) {
  const find = (collection: string, isFound = (_record: { assetSpecific?: boolean }) => true) => {
    const records = server.read(collection) as Record<string, object>
    return Object.keys(records).find((id) => isFound(records[id] ?? {}))
  }
  const ofAsset = name.startsWith('app.assets.') ? 'asset-' : ''
  const isOfTemplate = name.includes('.asset-tasks')
  return {
    collection: 'assets',
    id: find('assets'),
    personId: find('personnel'),
    teamId: find('teams'),
    formId: find('forms'),
    taskId: find(`${ofAsset}tasks`, (it) => Boolean(it.assetSpecific) === isOfTemplate),
    requirementId: find(`${ofAsset}${name.includes('form') ? 'form' : 'file'}-requirements`),
    channelId: find('conversations'),
    sessionId: 'over',
    accessCode: 'spent',
  }
}

async function goTo(page: Page, name: string, records: object) {
  await page.evaluate(
    ([name, records]) => {
      const { angular } = window as unknown as Tools
      const $state = angular.element(document.body).injector().get('$state')
      location.hash = $state.href(name, records) ?? ''
    },
    [name, records] as const,
  )
  await untilStill(page)
}

/** What moves has other colours than it comes to rest with. */
const untilPainted = (page: Page) =>
  page.waitForFunction(() =>
    document.getAnimations().every(({ effect, playState }) => {
      const isEndless = effect?.getComputedTiming().iterations === Number.POSITIVE_INFINITY
      return isEndless || playState !== 'running'
    }),
  )

/** What those would miss who hear the page, or see little. */
async function audit(page: Page, colorScheme: 'light' | 'dark') {
  await page.emulateMedia({ colorScheme })
  await untilPainted(page)
  return page.evaluate(async (isDark) => {
    const { axe } = window as unknown as Tools
    const { violations } = await axe.run({
      resultTypes: ['violations'],
      // Phones do not zoom into the app: its fields and buttons would slip off the screen.
      rules: { 'meta-viewport': { enabled: false } },
      ...(isDark ? { runOnly: 'color-contrast' } : {}),
    })
    return violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target}`))
  }, colorScheme === 'dark')
}

export const readEveryPage: Journey = {
  name: 'Read every page, by eye and by ear',
  provokes: GONE,
  async walk({ open, openElsewhere, page, server }) {
    const auditor = readAuditor()
    const faults = new Set<string>()

    const read = async (reader: Page, name: string) => {
      const width = reader.viewportSize()?.width
      const tell = (found: string[], place = name) => {
        for (const fault of found) faults.add(`${place}, ${width} px: ${fault}`)
      }
      await goTo(reader, name, findRecords(server, name))
      const heading = reader.getByRole('heading', { level: 1 }).first()
      await heading.waitFor({ timeout: 10_000 }).catch(() => tell(['no heading']))
      for (const theme of ['light', 'dark'] as const) tell(await audit(reader, theme))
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
    const ofMembers = pages.filter((name) => name.startsWith('app.') || name === 'video-chat')
    await page.evaluate(auditor)
    for (const name of pages) if (!ofMembers.includes(name)) await read(page, name)

    await Promise.all(
      WIDTHS.map(async (width) => {
        const member = await openElsewhere('/app/organizations')
        await member.setViewportSize({ width, height: 844 })
        await logIn(member)
        await chooseCard(member, ORGANIZATION)
        await chooseCard(member, 'Mast strengthening 2026')
        await member.locator('.AssetCard:visible').first().click()
        await member.evaluate(auditor)
        for (const name of ofMembers) await read(member, name)
      }),
    )
    expectSeen(!faults.size, `pages for all:\n${[...faults].join('\n')}`)
  },
}
