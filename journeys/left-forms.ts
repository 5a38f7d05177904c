/*
 * Walks that leave a form or dialog with its work unfinished, and then check on the server what
 * became of it. leaveForm makes a walk from a form, a way to leave it and a sign of arrival; it
 * stops the network during the save and lets it go on after the member has left. chooseAnother
 * changes the organization around a project that was begun and an asset whose save fails, and both
 * have to end up where they were begun.
 */
import type { Page } from 'playwright-core'
import { openSlowLine } from '../bench/slow-line'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { buttonOf, chooseCard, chooseEntry, ORGANIZATION, press } from './steps'
import { untilFetchedAhead } from './visitor'

type Way = Journey['walk']

const OTHER_ORGANIZATION = 'Ribble Masts'
const FORM = 'Daily site diary'
const OTHER_FORM = 'Delivery note'

const goBack = (page: Page) => page.locator('[title=Back]:visible').last().click()

interface StoredQuestion {
  title: string
}

/** A form left while its save is on its way: nobody is asked, and it is stored with all its questions. */
const leaveForm =
  (
    form: string,
    leave: (page: Page) => Promise<unknown>,
    arrive: (page: Page) => Promise<void>,
  ): Way =>
  async ({ openElsewhere, server }) => {
    const page = await openElsewhere()
    // The page is loaded through this line, so cutting it stops the browser alone, while the walk
    // still reads from the server directly.
    const line = await openSlowLine(server.port)
    const id = server.idOf('forms', form)
    // Looks up the current version at each call, so the second call reads the version that the
    // save has made. The fields are stored as JSON text; their titles are joined into one string
    // to be compared.
    const listQuestions = () => {
      const version = server.read(`forms/${id}/currentVersion`)
      const fields = `${server.read(`form-versions/${id}/${version}/fields`)}`
      return (JSON.parse(fields) as StoredQuestion[]).map(({ title }) => title).join()
    }
    const questions = listQuestions()
    let isAsked = false
    // A dialog of the browser blocks the page until it is answered. Accepting it lets the walk run
    // on to the check that none has come.
    page.on('dialog', (question) => {
      isAsked = true
      return question.accept()
    })
    await page.goto(`${line.url}/#/app/organizations`)
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await page.getByTitle('Forms').click()
    await page.locator('.item:visible', { hasText: form }).getByTitle('Edit').click()
    await page.locator('.FieldCard__name').first().waitFor()
    // Has to come before the line dies: after that nothing more can be loaded, and the next page
    // has to open all the same.
    await untilFetchedAhead(page)
    const title = `${form}, 2nd edition`
    await page.getByPlaceholder('Title').first().fill(title)
    // Cut before the save, which therefore hangs: "Saving" shows that it is under way when the
    // member leaves.
    line.die()
    await press(page, 'Save')
    await buttonOf(page, 'Saving').waitFor()
    await leave(page)
    line.revive()
    await page.getByText('Form Saved!').waitFor()
    // Checked once, without waiting: when the app says that the form is saved, the server has to
    // have it.
    expectSeen(server.read(`forms/${id}/title`) === title, `the new title of ${form}`)
    expectSeen(listQuestions() === questions, `all questions of ${form}`)
    await arrive(page)
    expectSeen(!isAsked, 'no question about what is being saved')
    await page.close()
    line.close()
  }

/** Another organization is chosen while a form is open, and after a dialog whose save has failed. */
const chooseAnother: Way = async ({ openElsewhere, server }) => {
  const page = await openElsewhere('/app/organizations')
  await logIn(page)
  await page.getByText('Create new organization').click()
  await page.getByLabel('Name').first().fill(OTHER_ORGANIZATION)
  await press(page, 'Save')
  await chooseCard(page, ORGANIZATION)
  const home = server.idOf('organizations', ORGANIZATION)
  // Works only where a single step back leads to the list of organizations.
  const choose = async (name: string) => {
    await goBack(page)
    await chooseCard(page, name)
  }

  const project = page.getByLabel('Project name')
  await page.getByText('Create new project').click()
  await project.fill('Paint the mast')
  await choose(OTHER_ORGANIZATION)
  await page.getByText('Create new project').waitFor()
  expectSeen(!(await project.isVisible()), 'no form of another organization')
  // More pages than the app keeps at hand.
  for (const entry of ['Home', 'Chat', 'Activity Feed', 'Personnel', 'Calendar', 'Projects']) {
    await page.locator('.MainMenu__nav__label', { hasText: entry }).first().click()
    await page.locator('.MainMenu__nav_current', { hasText: entry }).waitFor()
  }
  // The round above ended on Projects, from where the way back leads to the organizations again.
  await choose(ORGANIZATION)
  expectSeen((await project.inputValue()) === 'Paint the mast', 'what was begun there')
  await press(page, 'Save')
  await project.waitFor({ state: 'detached' })
  // Object() turns a missing record or link into an empty object, so the answer is then false
  // instead of an error.
  const isAtHome = (collection: string, name: string) => {
    const record = server.read(`${collection}/${server.idOf(collection, name)}`)
    return Object(Object(record).organization).id === home
  }
  expectSeen(isAtHome('projects', 'Paint the mast'), 'the project where it was begun')

  await page.getByTitle('Assets').click()
  await press(page, 'Create asset')
  const asset = page.locator('.Modal').getByLabel('Name')
  await asset.fill('Mast behind the pub')
  await page.locator('.Modal').getByLabel('ID Code').fill('M-1')
  // The delay leaves 1.5 seconds to close the dialog, so that the refusal comes when it is already
  // gone.
  server.addFault({ path: '/api/assets', status: 500, delay: 1500 })
  await press(page, 'Save')
  await page.keyboard.press('Escape')
  await asset.waitFor({ state: 'detached' })
  await buttonOf(page, 'Retry').waitFor()
  // Without a reload, so the offer to retry is still there in the other organization.
  await page.evaluate(() => {
    location.hash = '/app/organizations'
  })
  await chooseCard(page, OTHER_ORGANIZATION)
  await press(page, 'Retry')
  await asset.waitFor()
  await press(page, 'Save')
  await asset.waitFor({ state: 'detached' })
  // Saved while the other organization was open, the asset must still belong to the first.
  expectSeen(isAtHome('assets', 'Mast behind the pub'), 'the asset where it was begun')
}

/**
 * The second form is left for a new one, whose open field card shows that it has arrived.
 */
export const leftForms: Way[] = [
  leaveForm(FORM, goBack, (page) => page.getByText(`${FORM}, 2nd edition`).waitFor()),
  leaveForm(
    OTHER_FORM,
    async (page) => {
      await page.getByTitle('Options').filter({ visible: true }).last().click()
      await chooseEntry(page, 'New')
    },
    (page) => page.locator('.FieldCard_open').waitFor(),
  ),
  chooseAnother,
]
