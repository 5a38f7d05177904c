/*
 * Plays a requirement from asking to approval between two browsers: the office's page creates a
 * photo and a form requirement on one task, and the crew's page answers both. The two pages meet
 * only on the server, so a step on one side is often followed by a wait for its effect on the
 * other. One photo is rejected and replaced on the way, before the office approves both
 * requirements and then the task. The steps build on each other and cannot be reordered.
 */
import type { Locator, Page } from 'playwright-core'
import { handIn, tilesOf } from './field-photos'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { buttonOf, chooseCard, hasStatus, ORGANIZATION, setStatus, TWO_PRESSES } from './steps'

const TASK = 'Send the two broken ones back to Smith & Sons'
const PHOTOS = 'Parcel and its label'
const FORM = 'Goods sent back'

const rowOf = (page: Page, name: string) =>
  page.locator('.RequirementItem:visible', { hasText: name })
/**
 * The last visible detail wins, so what this finds moves with the page: the requirement's head
 * after a click on its row, the task's again after Back.
 */
const head = (page: Page) => page.locator('.detail:visible').last()

/**
 * The way to the task list differs by caller, hence the callback: the office has the journey's
 * open, the crew only its own goto. It runs after the Assets heading shows, since by then the
 * project has been chosen.
 */
async function openTask(page: Page, open: () => Promise<unknown>) {
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, 'Coast lights to LED')
  await page.locator('.AppNavigation__heading:visible', { hasText: 'Assets' }).waitFor()
  await open()
  await page.locator('.TaskItem:visible', { hasText: TASK }).click()
  await buttonOf(page, 'Add File Requirement').waitFor()
}

/** Presses a button that asks once more. */
const confirm = (place: Page | Locator, name: string) =>
  place
    .getByRole('button', { name, exact: true })
    .filter({ visible: true })
    .last()
    .dblclick({ delay: TWO_PRESSES })

async function askForPhotos(page: Page) {
  await buttonOf(page, 'Add File Requirement').click()
  await page.getByLabel('Name').fill(PHOTOS)
  // The maximum is 12 while the minimum is set to 3, and comes down to 3 afterwards, so the
  // minimum is not entered above the maximum. The result asks for exactly three photos.
  await page.getByLabel('Maximum files').fill('12')
  await page.getByLabel('Minimum files').fill('3')
  await page.getByLabel('Maximum files').fill('3')
  await page.getByLabel('File count is enforced').check()
  await buttonOf(page, 'Save').click()
  await rowOf(page, PHOTOS).waitFor()
  await page.locator('.ModalHeader').waitFor({ state: 'detached' })
}

async function askForForm(page: Page) {
  await buttonOf(page, 'Add Form Requirement').click()
  await page.getByLabel('Name').fill(FORM)
  await page.getByText('No Form Selected...').click()
  await page.getByRole('option', { name: 'Delivery note' }).click()
  await buttonOf(page, 'Save').click()
  await rowOf(page, FORM).waitFor()
  await page.locator('.ModalHeader').waitFor({ state: 'detached' })
}

async function beginAnswers(page: Page) {
  await rowOf(page, FORM).click()
  await page.locator('.FormResponse').getByText('Number of the note').waitFor()
  await buttonOf(page, 'Edit').click()
}

/** The office and the crew, each in a browser of their own that is never loaded anew. */
export const fulfilRequirements: Journey = {
  name: 'Ask for photos and a form, have them handed in, and approve them',
  async walk({ page, open, openElsewhere }) {
    await open('/app/organizations')
    await logIn(page)
    await openTask(page, () => open('/app/projects/tasks'))
    await askForPhotos(page)
    await askForForm(page)

    const crew = await openElsewhere('/app/organizations')
    await logIn(crew, 'jonah.whitfield@example.com')
    // The office is on the task by now. Cutting its address off after tasks, so that one ending in
    // tasks/7 ends in tasks, leads the crew to the list of the same project.
    await openTask(crew, () => crew.goto(page.url().replace(/tasks.*/, 'tasks')))
    await handIn(crew, rowOf(crew, PHOTOS).getByTitle('Upload Files'), 'label', 'lamp')
    await hasStatus(rowOf(crew, PHOTOS), 'In Progress')
    await rowOf(page, PHOTOS).getByTitle('Total files uploaded: 2').waitFor()

    await beginAnswers(crew)
    await crew.getByLabel('Number of the note').fill('4711')
    await crew.getByLabel('Supplier').fill('Smith & Sons')
    await buttonOf(crew, 'Save').click()
    await buttonOf(crew, 'Edit').waitFor()
    await buttonOf(crew, 'Back').click()
    await rowOf(page, FORM).getByText('3 / 6').waitFor()

    await rowOf(crew, PHOTOS).click()
    await handIn(crew, buttonOf(crew, 'Upload files'), 'lorry')
    await tilesOf(crew, 'submitted').nth(2).waitFor()
    // The wait for a third tile would also be content with a fourth, so the number itself is
    // compared too.
    await expectSoon(async () => (await tilesOf(crew).count()) === 3, 'each photo once')
    await confirm(crew, 'Quick Submit')
    await buttonOf(crew, 'Back').click()

    await beginAnswers(crew)
    await crew.getByText('(none)', { exact: true }).last().click()
    await crew.getByRole('option', { name: 'Damaged' }).click()
    await crew.getByLabel('What is missing or damaged').fill('Both housings let water in.')
    // Handing it in saves it too.
    await setStatus(crew, head(crew), 'Submitted')
    await crew.getByText('Both housings let water in.').waitFor()
    await buttonOf(crew, 'Back').click()
    await confirm(crew, 'Quick Submit')

    await hasStatus(rowOf(page, PHOTOS), 'Submitted')
    await hasStatus(rowOf(page, FORM), 'Submitted')
    await rowOf(page, FORM).getByText('5 / 6').waitFor()
    await rowOf(page, PHOTOS).click()
    await tilesOf(page, 'submitted').nth(2).waitFor()
    await confirm(tilesOf(page).nth(1), 'Reject')
    await tilesOf(page, 'rejected').waitFor()
    await head(page).getByText('2 of 3 files').waitFor()

    await head(crew).getByText('Has Rejection', { exact: true }).waitFor()
    await rowOf(crew, PHOTOS).click()
    await tilesOf(crew, 'rejected').getByTitle('File Options').click()
    await crew.locator('ion-action-sheet').getByText('Delete File').click()
    await buttonOf(crew, 'OK').click()
    await tilesOf(crew, 'rejected').waitFor({ state: 'detached' })
    await handIn(crew, buttonOf(crew, 'Upload files'), 'label again')
    await buttonOf(crew, 'Back').click()
    // Nobody presses Quick Submit again: the third photo alone brings the task back to Submitted.
    await hasStatus(head(crew), 'Submitted')

    await tilesOf(page, 'submitted').nth(2).waitFor()
    // Tiles are picked from the unfiltered list because their positions stay put. Among the
    // submitted ones alone, the list would shrink with each approval, and position 1 would soon
    // mean the last photo.
    for (const at of [0, 1, 2]) await confirm(tilesOf(page).nth(at), 'Approve')
    await tilesOf(page, 'approved').nth(2).waitFor()
    await confirm(page, 'Quick Approve')
    await buttonOf(page, 'Back').click()
    await setStatus(page, rowOf(page, FORM), 'Approved')
    await hasStatus(rowOf(page, FORM), 'Approved')
    await confirm(page, 'Quick Approve')
    await head(page).getByText('Approved', { exact: true }).waitFor()

    await hasStatus(rowOf(crew, PHOTOS), 'Approved')
    await head(crew).getByText('Approved', { exact: true }).waitFor()
  },
}
