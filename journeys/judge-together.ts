/*
 * Puts one member and a colleague before the same record, for a task, a file requirement, a
 * project and a photo in turn. CASES says how each record is found, shown and judged, and the walk
 * takes each through the same situations: a differing verdict, an equal one, a step of the
 * server's own, and a verdict given without a network. The colleague has no browser: their act is
 * a direct write to the server, which choose triggers through its callback once the member has
 * looked. After the loop, two rejections of one task meet, each with its own reason.
 */
import type { Locator, Page } from 'playwright-core'
import { pushId } from '../services/data/push-id'
import type { TestServer } from '../services/test-server'
import { tilesOf } from './field-photos'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { LOST_NETWORK } from './phone'
import { chooseCard, hasStatus, ORGANIZATION, press, setStatus, TWO_PRESSES } from './steps'

interface Case {
  collection: string
  find(server: TestServer): string
  route(id: string, server: TestServer): string
  /** What shows the record, with its status and what became of it. */
  place(page: Page): Locator
  /**
   * What the server holds before the member looks. Mine has to be what choose picks, and theirs
   * has to differ from it, or no question would come up.
   */
  start: string
  mine: string
  theirs: string
  /** Steps that the server takes by itself: nobody has decided them. */
  steps: readonly (readonly [before: string, after: string])[]
  /** Chooses mine. A colleague acts after its member has looked. */
  choose(page: Page, meanwhile: () => unknown): Promise<unknown>
}

const PROJECT = 'Mast strengthening 2026'
const PHOTOS = 'Reading of the field meter'

const head = (page: Page) => page.locator('.detail:visible').last()
const tile = (page: Page) => tilesOf(page).first()

/**
 * The entry is on screen before the colleague acts, so the member decides on the old status and
 * the click comes after the new one is stored.
 */
const fromMenu = (label: string) => async (page: Page, meanwhile: () => unknown) => {
  await head(page).locator('.StatusSelector').click()
  const entry = page.locator('ion-popover').getByText(label, { exact: true })
  await entry.waitFor()
  meanwhile()
  await entry.click()
}

const BEGINNING = ['pending', 'in_progress'] as const

const WORK = {
  place: head,
  start: 'pending',
  mine: 'submitted',
  theirs: 'approved',
  choose: fromMenu('Submitted'),
}

type Links = Record<string, Record<string, { id: string } | undefined>>

/**
 * Follows a link backwards: reads the whole collection and returns the key of the first record
 * whose link has this id. Without a match it returns an empty string, not undefined.
 */
const findLinked = (server: TestServer, collection: string, link: string, id: string) =>
  Object.entries(server.read(collection) as Links).find(([, one]) => one[link]?.id === id)?.[0] ??
  ''

const CASES: Case[] = [
  {
    ...WORK,
    collection: 'tasks',
    find: (server) => server.idOf('tasks', 'Book the crane for Scar Top'),
    route: (id) => `/app/projects/tasks/${id}/requirements`,
    steps: [BEGINNING, ['has_rejection', 'in_progress']],
  },
  {
    ...WORK,
    collection: 'file-requirements',
    find: (server) => server.idOf('file-requirements', PHOTOS),
    route: (id) => `/app/projects/tasks/requirements/${id}/files`,
    steps: [BEGINNING],
  },
  {
    collection: 'projects',
    find: (server) => server.idOf('projects', PROJECT),
    // Takes no id: it shows the current project, so the walk has to choose PROJECT before the
    // loop.
    route: () => '/app/projects/tasks',
    place: head,
    start: 'pending',
    mine: 'complete',
    theirs: 'cancelled',
    steps: [BEGINNING, ['has_rejections', 'in_progress']],
    choose: fromMenu('Complete'),
  },
  {
    collection: 'file-assets',
    // Goes two links back, from the requirement to its fulfillment and from there to the photo.
    find(server) {
      const requirement = server.idOf('file-requirements', PHOTOS)
      const photo = findLinked(server, 'file-fulfillments', 'requirement', requirement)
      return findLinked(server, 'file-assets', 'fulfillment', photo)
    },
    route: (_id, server) =>
      `/app/projects/tasks/requirements/${server.idOf('file-requirements', PHOTOS)}/files`,
    place: tile,
    start: 'submitted',
    mine: 'approved',
    theirs: 'rejected',
    steps: [],
    // An approval takes two clicks on the same button, and the colleague's verdict falls into the
    // pause between them.
    async choose(page, meanwhile) {
      const approve = tile(page).locator('.ReviewButton').last()
      await approve.click()
      await page.waitForTimeout(TWO_PRESSES)
      meanwhile()
      await approve.click()
    },
  },
]

/** Nobody's verdict on the same work is replaced unseen, and none is lost. */
export const judgeTogether: Journey = {
  name: 'Give the same work a status as a colleague',
  provokes: LOST_NETWORK,
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, PROJECT)
    const question = page.locator('.Conflict')
    for (const { collection, find, route, place, start, mine, theirs, steps, choose } of CASES) {
      const id = find(server)
      const path = `${collection}/${id}/status`
      const set = (status: string) => server.write({ [path]: status })
      // Counts what the app sends for this record. The writes of set bypass these calls, so the
      // colleague's acts do not add to the number.
      const countSent = () => server.callsTo(`/api/${collection}/status/${id}`).length
      // The status is set first, and the app is left for a blank page, so that it starts anew from
      // that status and not from what it still held.
      const begin = async (status: string) => {
        set(status)
        await page.goto('about:blank')
        await open(route(id, server))
        await place(page).waitFor()
      }
      // The server having the status is not enough: the next begin leaves the page, so its own
      // saving has to be over too.
      const seeMine = async () => {
        await expectSoon(() => server.read(path) === mine, `${path} as ${mine}`)
        await place(page).locator('[aria-busy=true]').waitFor({ state: 'detached' })
      }
      const insist = async () => {
        await question.getByText('By you', { exact: true }).click()
        await press(page, 'Save')
        await seeMine()
      }

      await begin(start)
      await choose(page, () => set(theirs))
      await insist()

      // Taken after the first conflict, whose calls are not to count below.
      const sent = countSent()
      await begin(start)
      await choose(page, () => set(mine))
      await seeMine()
      // Nobody is asked here: seeMine follows without insist, so the member's choice has to
      // replace the server's own step by itself.
      for (const [before, after] of steps) {
        await begin(before)
        await choose(page, () => set(after))
        await seeMine()
      }
      // An equal verdict sends nothing and each step sends one call. A task has two steps, so the
      // count grows by exactly 2; a photo has none, so it stays as it was.
      expectSeen(countSent() === sent + steps.length, 'nothing sent that a colleague has done')

      // The network is cut only after the page has loaded, and only for the browser: the
      // colleague's write still reaches the server, but the page cannot hear of it before it is
      // online again.
      await begin(start)
      await page.context().setOffline(true)
      await choose(page, () => set(theirs))
      await place(page).getByText('Waits on this device').waitFor()
      await page.context().setOffline(false)
      const refused = place(page).getByText('Not sent:')
      await refused.waitFor()
      // The refusal has to outlast the page, so it is looked for again after a reload, before
      // Retry brings up the question.
      await page.reload()
      await refused.waitFor()
      await place(page).getByTitle('Retry').click()
      await insist()
      await refused.waitFor({ state: 'detached' })
    }

    // Both reject it, each for a reason of their own.
    const id = server.idOf('tasks', 'Book the crane for Scar Top')
    // The first case of the loop has left this task submitted, which is where the two rejections
    // start.
    const changes = `tasks-meta/${id}/status-changes`
    await open(`/app/projects/tasks/${id}/requirements`)
    await hasStatus(head(page), 'Submitted')
    await setStatus(page, head(page), 'Rejected')
    await page.getByRole('textbox', { name: 'Rejection rationale' }).fill('The crane is too short')
    server.write({
      [`tasks/${id}/status`]: 'rejected',
      [`${changes}/${pushId()}`]: { status: 'rejected', comment: 'Wrong day', by: 'a colleague' },
    })
    await press(page, 'Submit')
    await question.getByText('Rejected: Wrong day').waitFor()
    await question.getByText('Rejected: The crane is too short').click()
    await press(page, 'Save')
    const reasons = () =>
      Object.values(server.read(changes) as Record<string, { comment?: string }>).map(
        ({ comment }) => comment,
      )
    // Searches all changes, as the colleague's reason lies in the same list.
    await expectSoon(() => reasons().includes('The crane is too short'), 'the own reason')
  },
}
