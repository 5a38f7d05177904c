/*
 * Opens addresses as somebody who lacks what they are about, and checks where the app leads
 * instead. With nothing chosen, all pages of what is current lead to the organizations; with only
 * an organization chosen, each leads to a list from which the next choice is made. Addresses that
 * name a record must find its organization by themselves, which is tried in fresh sessions after
 * the server has forgotten the member's last place. At the end a project is deleted while its
 * tasks are open.
 */
import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION } from './steps'

/**
 * The one account used throughout, both to log in and to find the user's id on the server.
 */
const NEWCOMER = 'jonah.whitfield@example.com'
const PROJECT = 'Mast strengthening 2026'

/** Pages of what is current, and where one chooses who has an organization only. */
const CURRENT = {
  '/app/projects/tasks': '/app/projects',
  '/app/projects/asset-tasks': '/app/projects',
  '/app/projects/activity-feed': '/app/projects',
  '/app/projects/timer-log': '/app/projects',
  '/app/projects/assets-list': '/app/projects',
  '/app/projects/manage-assets': '/app/projects',
  '/app/projects/assets': '/app/projects',
  '/app/assets/home': '/app/assets',
  '/app/assets/tasks': '/app/projects',
  '/app/assets/activity-feed': '/app/projects',
  '/app/assets/timer-log': '/app/projects',
}
/**
 * For these an organization is enough, so they are tried only while none is chosen.
 */
const OF_ORGANIZATION = [
  '/app/projects',
  '/app/assets',
  '/app/personnel',
  '/app/personnel/manage-team-types',
  '/app/personnel/manage-members',
  '/app/forms',
  '/app/forms/create',
  '/app/calendar',
]

/** Pages whose addresses name a record, by where it is stored. */
const OF_RECORDS = [
  ['tasks', 'projects/tasks/*/', ['requirements', 'activity-feed', 'timer-log']],
  ['tasks', 'projects/asset-tasks/*/', ['requirements', 'activity-feed']],
  ['asset-tasks', 'assets/tasks/*/', ['requirements', 'activity-feed', 'timer-log']],
  ['file-requirements', 'projects/tasks/requirements/*/', ['files', 'files-activity-feed']],
  ['form-requirements', 'projects/tasks/requirements/*/', ['form', 'form-activity-feed']],
  ['asset-file-requirements', 'assets/tasks/requirements/*/', ['files', 'files-activity-feed']],
  ['asset-form-requirements', 'assets/tasks/requirements/*/', ['form', 'form-activity-feed']],
  ['assets', 'assets/data-tags/manage-tags/assets/*', ['']],
] as const

/**
 * Compares the whole hash: "#/app/projects/tasks" does not pass for "#/app/projects".
 */
const arriveAt = (page: Page, route: string) => page.waitForURL((url) => url.hash === `#${route}`)

/** The server knows no more where the member worked last. */
function forget(server: TestServer) {
  // Users are stored by id, so the id has to be found by way of the email address.
  const users = server.read('users') as Record<string, { email: string }>
  const uid = Object.keys(users).find((id) => users[id]?.email === NEWCOMER)
  // The preferences and the link to the app's state go in one write.
  server.write({ [`user-preferences/${uid}`]: null, [`users-meta/${uid}/links/app-state`]: null })
}

/** While one page slides over another, the newer one stands last. */
const seeCrumb = (page: Page, name: string) =>
  page.locator('.NavigationBreadcrumb:visible', { hasText: name }).last().waitFor()

/** Somebody who has never worked in the app gets addresses from colleagues, of every kind of page. */
export const followALink: Journey = {
  name: "Follow a colleague's link, and lose what it led to",
  provokes: GONE,
  async walk({ page, server, open, openElsewhere }) {
    // The first address is opened before the login, as with a link from a message; the choice of
    // an organization has to come after it.
    await open('/app/projects/tasks')
    await logIn(page, NEWCOMER)
    await page.getByText('Select an Organization').waitFor()
    // The keys of CURRENT are the pages, its values the lists. Here the values do not matter yet,
    // since without an organization everything leads to the same place.
    for (const route of [...OF_ORGANIZATION, ...Object.keys(CURRENT)]) {
      await open(route)
      await arriveAt(page, '/app/organizations')
    }
    await chooseCard(page, ORGANIZATION)
    await arriveAt(page, '/app/projects')
    // Now "/app/assets/home" has to lead to the assets, but "/app/assets/tasks" to the projects.
    // The last entry has to end at the projects, because a project is chosen from there further
    // down.
    for (const [route, list] of Object.entries(CURRENT)) {
      await open(route)
      await arriveAt(page, list)
    }

    for (const [collection, place, pages] of OF_RECORDS) {
      // Needed in every round: the pages visited in the one before would otherwise have left an
      // organization on the server, and the crumb would not show that the record alone leads to
      // it.
      forget(server)
      const records = server.read(collection) as Record<string, { assetSpecific?: boolean }>
      // Only addresses under "projects/asset-tasks" take a record marked as assetSpecific. For the
      // others a missing mark counts as false, so the first record without it fits.
      const isOfTemplate = place.startsWith('projects/asset-tasks')
      const id = Object.keys(records).find(
        (key) => Boolean(records[key]?.assetSpecific) === isOfTemplate,
      )
      const [first, ...others] = pages.map((name) => `/app/${place.replace('*', `${id}`)}${name}`)
      // The first page is opened without a login, and the member must get to it after logging in;
      // the others follow in the same session.
      const elsewhere = await openElsewhere(first)
      await logIn(elsewhere, NEWCOMER)
      await seeCrumb(elsewhere, ORGANIZATION)
      for (const route of others) {
        await elsewhere.goto(`${server.url}/#${route}`)
        await seeCrumb(elsewhere, ORGANIZATION)
      }
      // Ends this session with all that it keeps, so the next record starts without it.
      await elsewhere.context().close()
    }

    await chooseCard(page, PROJECT)
    await open('/app/projects/tasks')
    await seeCrumb(page, PROJECT)
    // Deleted while its tasks are in sight, so the open page has to notice by itself, say so, and
    // lead back to the list.
    server.write({ [`projects/${server.idOf('projects', PROJECT)}`]: null })
    await page.getByText('This project was deleted').waitFor()
    await arriveAt(page, '/app/projects')
  },
}
