import type { Page } from 'playwright-core'
import { expectSeen, type Journey, type Visit } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION, press } from './steps'
import { untilStill } from './visitor'

/** Leaves something that was begun, in a browser of its own, and looks for it where it belongs. */
type Way = (visit: Visit) => Promise<void>

const PROJECT = 'Mast strengthening 2026'
const REASON = 'The road is closed until Monday'
const QUESTION = 'Discard what you have entered?'

const goTo = async (page: Page, route: string) => {
  await untilStill(page)
  await page.evaluate((hash) => {
    location.hash = hash
  }, route)
}
const seePlace = (page: Page, name: string) =>
  page.locator('.NavigationBreadcrumb:visible', { hasText: name }).last().waitFor()
const seeQuestion = (page: Page) => page.locator('ion-alert', { hasText: QUESTION }).waitFor()

async function comeTo(project: string, { openElsewhere }: Visit) {
  const page = await openElsewhere('/app/organizations')
  await logIn(page)
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, project)
  await goTo(page, '/app/projects/tasks')
  await seePlace(page, project)
  return page
}

/** "Details" of a task of another project leads there only once its member gives up what they have typed. */
const followDetails: Way = async (visit) => {
  const page = await comeTo(PROJECT, visit)
  await goTo(page, '/app/calendar')
  await page.locator('.rbc-event', { hasText: 'Road opening notice' }).first().click()
  const reason = page.locator('form-dialog textarea')
  await reason.fill(REASON)
  const details = page.getByTitle('Details', { exact: true })
  await details.click()
  await press(page, 'Keep Editing')
  expectSeen((await reason.inputValue()) === REASON, 'the reason still there')
  await press(page, 'Cancel')
  await reason.waitFor({ state: 'detached' })
  await goTo(page, '/app/projects/tasks')
  await seePlace(page, PROJECT)

  await goTo(page, '/app/calendar')
  await page.locator('.rbc-event', { hasText: 'Road opening notice' }).first().click()
  await reason.fill(REASON)
  await details.click()
  await press(page, 'Discard')
  await seePlace(page, 'Cabinet replacement, Wensleydale')
  await reason.waitFor({ state: 'detached' })
}

/** Whoever begins something while the code of the next page is on its way is asked when it arrives. */
const beginMeanwhile: Way = async (visit) => {
  const page = await visit.openElsewhere()
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await page.route('**/assets/*.js', async (route) => {
    const response = await route.fetch()
    if ((await response.text()).includes('rbc-event')) await arrival
    await route.fulfill({ response })
  })
  await page.goto(`${visit.server.url}/#/app/organizations`)
  await logIn(page)
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, PROJECT)
  await goTo(page, '/app/projects/tasks')
  await seePlace(page, PROJECT)
  const add = page.getByRole('button', { name: 'Add task', exact: true }).first()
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
  await page.waitForFunction(() => document.activeElement?.closest('form-dialog'))
  await page.keyboard.type(REASON)
  arrive()
  await seeQuestion(page)
  await press(page, 'Keep Editing')
  const typed = page.locator('form-dialog input').first()
  expectSeen((await typed.inputValue()) === REASON, 'the new task still there')
}

const WAYS: Way[] = [followDetails, beginMeanwhile]

export const leaveAndComeBack: Journey = {
  name: 'Leave dialogs and forms, and come back',
  async walk(visit) {
    await Promise.all(WAYS.map((way) => way(visit)))
  },
}
