/*
 * Lists the pages of the app from its own router and goes to any of them by name. Since addresses
 * need ids, a set of records is picked from the test server to match the page's name. Pages for
 * members also need somebody logged in with an organization, a project and an asset chosen, which
 * has to happen before they are visited.
 */
import type angular from 'angular'
import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION } from './steps'
import { untilStill } from './visitor'

interface App {
  angular: angular.IAngularStatic
}

/** The names of all route states that are pages. */
export const listPages = (page: Page) =>
  page.evaluate(() => {
    // The function runs in the browser, where nothing of this module exists; it has to fetch
    // AngularJS from the window itself.
    const { angular } = window as unknown as App
    const $state = angular.element(document.body).injector().get('$state')
    // Abstract states cannot be visited, and the root state has an empty name; the empty array
    // drops both from the list.
    return $state.get().flatMap(({ abstract, name }) => (abstract || !name ? [] : name))
  })

/** Those that only members see. */
export const isOfMembers = (name: string) => name.startsWith('app.') || name === 'video-chat'

/** A record of each kind, for the pages that show one. */
export function findRecords(server: TestServer, name: string) {
  // Gives the id of the first record that fits, or undefined if none does. Without a condition the
  // first record of the collection will do.
  const find = (collection: string, isFound = (_record: { assetSpecific?: boolean }) => true) => {
    const records = server.read(collection) as Record<string, object>
    return Object.keys(records).find((id) => isFound(records[id] ?? {}))
  }
  // A page under "app.assets." gets its task from "asset-tasks" and its requirement from
  // "asset-file-requirements" or "asset-form-requirements"; others use the collections without the
  // prefix.
  const ofAsset = name.startsWith('app.assets.') ? 'asset-' : ''
  // Such pages need a task marked as assetSpecific, and all others one without that mark.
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

export async function goTo(page: Page, name: string, records: object) {
  // The name and the records are handed over as an argument, because the function in the browser
  // cannot reach variables out here.
  await page.evaluate(
    ([name, records]) => {
      const { angular } = window as unknown as App
      const $state = angular.element(document.body).injector().get('$state')
      // Setting the hash moves the app on without loading it anew, so what was chosen stays. For a
      // state without an address href gives null, which becomes an empty hash.
      location.hash = $state.href(name, records) ?? ''
    },
    [name, records] as const,
  )
  await untilStill(page)
}

/** Signs a member in who has chosen all that pages are about, where organizations are listed. */
export async function chooseAll(page: Page) {
  // Each choice leads to the list from which the next one is made.
  await logIn(page)
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, 'Mast strengthening 2026')
  await page.locator('.AssetCard:visible').first().click()
}
