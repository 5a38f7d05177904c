/*
 * Two members have the assets of the same project open, each in their own browser. The first takes
 * assets in and out and creates one; the results are mostly looked for on the second's page, which
 * is not reloaded and so has to follow by itself. openAssets brings both to the same list before
 * anything changes.
 */
import type { Page } from 'playwright-core'
import { GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseEntry, ORGANIZATION, press } from './steps'

const PROJECT = 'Mast strengthening 2026'

const choice = (page: Page, name: string) => page.locator('.ChoiceRow', { hasText: name })
/**
 * An asset that is in the project, not a person; choice is a row of the list to pick from.
 */
const member = (page: Page, name: string) => page.locator('.AssetProjectItem', { hasText: name })

/** The work on an asset goes with it. */
async function saveRemoval(page: Page) {
  // For a save that takes an asset out: it goes through only after REMOVE is typed, so a save that
  // merely adds must not use this.
  await press(page, 'Save')
  await page.locator('ion-alert input').fill('REMOVE')
  await press(page, 'OK')
}

async function openAssets(page: Page, email?: string) {
  await logIn(page, email)
  await page.locator('.card:visible', { hasText: ORGANIZATION }).click()
  const project = page.locator('.card:visible', { hasText: PROJECT })
  await project.getByTitle('Options').click()
  await chooseEntry(page, 'Tasks')
  await page.locator('.NavigationBar:visible').getByText('Assets', { exact: true }).click()
  // Both members have to get here before the first change, which takes this mast out.
  await member(page, 'Scar Top mast').waitFor()
}

/** Of a project that another member has open. */
export const manageAssets: Journey = {
  name: 'Take assets into a project and out of it, and create one there',
  provokes: [...GONE, /status of 500/],
  async walk({ page, open, openElsewhere, server }) {
    await open('/app/organizations')
    await openAssets(page)
    const elsewhere = await openElsewhere('/app/organizations')
    await openAssets(elsewhere, 'tomas.berg@example.com')

    await press(page, 'Manage Assets')
    // A click turns a row over: the cabinet is taken in, the mast, already chosen, is taken out,
    // both with one save.
    await choice(page, 'Hawes cabinet 3').click()
    await choice(page, 'Scar Top mast').click()
    await saveRemoval(page)
    await member(elsewhere, 'Hawes cabinet 3').waitFor()
    await member(elsewhere, 'Scar Top mast').waitFor({ state: 'detached' })

    await page.getByText('Create New Asset').click()
    await page.getByLabel('Name').fill('Quay crane')
    await page.getByLabel('Address').fill('North Quay, Heysham')
    // Leaves the address and waits until a field holds the coordinates that belong to it, so that
    // the asset is not saved without them.
    await page.getByLabel('Coordinates').focus()
    await page.waitForFunction(() =>
      [...document.querySelectorAll('input')].some(({ value }) => value.startsWith('54.033')),
    )
    // Whoever leaves while it is saved is asked nothing, and has it still when the server refuses it.
    server.addFault({ path: '/api/assets', status: 500, delay: 1500 })
    await press(page, 'Save')
    await page.locator('[title=Back]:visible').last().click()
    await press(page, 'Retry')
    await member(elsewhere, 'Quay crane').waitFor()
    await press(page, 'Manage Assets')
    // The second member has to be looking at the crane before it is removed, to be led away from
    // it.
    await member(elsewhere, 'Quay crane').click()
    await elsewhere.locator('.ProjectViewBanner', { hasText: 'Quay crane' }).waitFor()
    await page.locator('.asset-in-project', { hasText: 'Quay crane' }).click()
    await saveRemoval(page)
    // Whoever looks at its work there is led back to the others.
    await elsewhere.waitForURL(/projects\/assets$/)
  },
}
