/*
 * Two walks in which a member has typed into a dialog when another page is about to take its
 * place. Each opens a browser of its own, brings it into the same project with startWork and moves
 * on by the address's hash. In one the member asks for the other page themselves, in the other it
 * arrives late, after they have begun to type. Both check that the text survives "Keep Editing".
 */
import type { Page } from 'playwright-core'
import { expectSeen, type Journey, type Visit } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION, press } from './steps'
import { untilStill } from './visitor'

type Way = Journey['walk']

const PROJECT = 'Mast strengthening 2026'
const ELSEWHERE = { task: 'Road opening notice', project: 'Cabinet replacement, Wensleydale' }
const TEXT = 'The road is closed until Monday'

/**
 * A change of the hash moves the app without loading the document anew, so what it holds in memory
 * stays.
 */
const goTo = async (page: Page, route: string) => {
  await untilStill(page)
  await page.evaluate((hash) => {
    location.hash = hash
  }, route)
}
/** The tasks of the current project, which has to be this one. */
async function seeProject(page: Page, name: string) {
  await goTo(page, '/app/projects/tasks')
  await page.locator('.NavigationBreadcrumb:visible', { hasText: name }).last().waitFor()
}

async function startWork(page: Page, { server }: Visit) {
  await page.goto(`${server.url}/#/app/organizations`)
  await logIn(page)
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, PROJECT)
  await seeProject(page, PROJECT)
}

/** "Details" of another project's task leads there only once its member gives up what they have typed. */
const followDetails: Way = async (visit) => {
  const page = await visit.openElsewhere()
  await startWork(page, visit)
  const reason = page.locator('form-dialog textarea')
  // Done twice from the same start: once to stay, once to give up the text.
  const typeAndFollow = async () => {
    await goTo(page, '/app/calendar')
    await page.locator('.rbc-event', { hasText: ELSEWHERE.task }).first().click()
    await reason.fill(TEXT)
    await page.getByTitle('Details', { exact: true }).click()
  }
  await typeAndFollow()
  await press(page, 'Keep Editing')
  expectSeen((await reason.inputValue()) === TEXT, 'the reason still there')
  await press(page, 'Cancel')
  await reason.waitFor({ state: 'detached' })
  // Having stayed, the member must still be in their own project: the link may not switch it
  // before they agree.
  await seeProject(page, PROJECT)

  await typeAndFollow()
  await press(page, 'Discard')
  await reason.waitFor({ state: 'detached' })
  // The address is checked first, because seeProject goes to another route itself.
  await page.waitForURL(/\/requirements$/)
  await seeProject(page, ELSEWHERE.project)
}

/** Whoever begins something while the code of the next page is on its way is asked when it arrives. */
const beginMeanwhile: Way = async (visit) => {
  const page = await visit.openElsewhere()
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  // Has to be set before startWork loads the first script. The calendar's code is known by its
  // text, whatever its file is called; that script is held until arrive is called, and the others
  // pass at once.
  await page.route('**/assets/*.js', async (route) => {
    const response = await route.fetch()
    if ((await response.text()).includes('rbc-event')) await arrival
    await route.fulfill({ response })
  })
  await startWork(page, visit)
  const add = page.getByRole('button', { name: 'Add task', exact: true }).first()
  // Measured while the button is in view, as the click below goes to a point and not to an
  // element. A button at 300, 100 is hit at 320, 120.
  const { x, y } = (await add.boundingBox()) ?? { x: 0, y: 0 }
  const spot = [x + 20, y + 20] as const
  await goTo(page, '/app/calendar')
  // The page says that it waits, and soon takes taps again.
  await page.waitForFunction(
    ([x, y]) =>
      document.body.matches('.awaits-page') && document.elementFromPoint(x, y)?.closest('button'),
    spot,
  )
  await page.mouse.click(...spot)
  // Typed keys go to whatever has the focus, so the dialog must have it first.
  await page.waitForFunction(() => document.activeElement?.closest('form-dialog'))
  await page.keyboard.type(TEXT)
  // Only now may the calendar come, when there is text to lose.
  arrive()
  await press(page, 'Keep Editing')
  const typed = page.locator('form-dialog input').first()
  expectSeen((await typed.inputValue()) === TEXT, 'the new task still there')
}

export const leftDialogs: Way[] = [followDetails, beginMeanwhile]
