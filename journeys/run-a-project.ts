/*
 * Follows one project through creation, editing, completion and deletion. The first member does
 * all the work; the second opens the organization once and from then on just watches the project's
 * card. That card has to show the new status and later disappear without a step on the watcher's
 * side.
 */
import type { Page } from 'playwright-core'
import { GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseEntry, ORGANIZATION, press } from './steps'

/**
 * `:visible` leaves out cards that are in the document but not shown.
 */
const card = (page: Page, name: string) => page.locator('.card:visible', { hasText: name })
const heading = (page: Page, name: string) =>
  page.locator('.ProjectViewBanner h2', { hasText: name })

/** From its creation to its end, while another member looks on. */
export const runAProject: Journey = {
  name: 'Create a project, finish it and delete it',
  provokes: GONE,
  async walk({ page, open, openElsewhere }) {
    await open('/app/organizations')
    await logIn(page)
    await card(page, ORGANIZATION).click()
    await page.getByText('Create new project').click()
    await page.getByLabel('Project name').fill('Lock gate 2')
    await press(page, 'Save')
    await card(page, 'Lock gate 2').getByText('Pending').waitFor()

    const elsewhere = await openElsewhere('/app/organizations')
    await logIn(elsewhere, 'tomas.berg@example.com')
    await card(elsewhere, ORGANIZATION).click()

    await card(page, 'Lock gate 2').getByTitle('Options').click()
    await chooseEntry(page, 'Tasks')
    await heading(page, 'Lock gate 2').waitFor()
    await press(page, 'Edit')
    await page.getByLabel('Description').fill('Hinges of both leaves.')
    // `and` needs both to hold for the same element, so this waits until the privacy field is
    // there and disabled.
    await page.getByLabel('Make Private').and(page.locator(':disabled')).waitFor()
    await press(page, 'Save')
    await page.locator('.ProjectViewBanner').getByText('Hinges of both leaves.').waitFor()

    await page.locator('.ProjectViewBanner .StatusSelector').click()
    await page.locator('ion-popover').getByText('Complete').click()
    // Also proves that the watcher had the card, without which its absence at the end would say
    // nothing.
    await card(elsewhere, 'Lock gate 2').getByText('Complete').waitFor()

    await page.locator('.ViewHeader:visible').last().getByTitle('Options').click()
    await chooseEntry(page, 'Delete Project')
    // The word in small letters must not be enough: the alert's field has to be there for the
    // second try, in capitals.
    await page.locator('ion-alert input').fill('delete')
    await press(page, 'OK')
    await page.locator('ion-alert input').fill('DELETE')
    await press(page, 'OK')
    await card(page, 'Coast lights to LED').waitFor()
    // `detached` asks for the card to leave the document, not merely to be hidden.
    await card(elsewhere, 'Lock gate 2').waitFor({ state: 'detached' })
  },
}
