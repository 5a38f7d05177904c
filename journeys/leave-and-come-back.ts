import type { Page } from 'playwright-core'
import { openSlowLine } from '../bench/slow-line'
import { expectSeen, expectSoon, type Journey, type Visit } from './journey'
import { logIn } from './log-in'
import { chooseCard, chooseEntry, ORGANIZATION, press } from './steps'

/** Leaves something that was begun, in a browser of its own, and looks for it where it belongs. */
type Way = (visit: Visit) => Promise<void>

/** Signs a member in who is asked nothing but what this tells. */
async function come({ openElsewhere, server }: Visit) {
  const page = await openElsewhere()
  const line = await openSlowLine(server.port)
  const questions: string[] = []
  page.on('dialog', (question) => {
    questions.push(question.message())
    return question.accept()
  })
  await page.goto(`${line.url}/#/app/organizations`)
  await logIn(page)
  await chooseCard(page, ORGANIZATION)
  // The screens themselves are fetched while nothing else happens.
  await page.waitForLoadState('networkidle')
  return { page, line, questions }
}

const FORM = 'Daily site diary'

/** A form left while its save is on its way. */
const leaveForm =
  (leave: (page: Page) => Promise<unknown>): Way =>
  async (visit) => {
    const { server } = visit
    const { page, line, questions } = await come(visit)
    const id = server.idOf('forms', FORM)
    const readQuestions = () => {
      const version = server.read(`forms/${id}/currentVersion`)
      return JSON.parse(`${server.read(`form-versions/${id}/${version}/fields`)}`) as {
        title: string
      }[]
    }
    const former = readQuestions().map(({ title }) => title)
    console.log(former)
    await page.getByTitle('Forms').click()
    await page.locator('.item:visible', { hasText: FORM }).getByTitle('Edit').click()
    await page.locator('.FieldCard__name').first().waitFor()
    const title = page.getByPlaceholder('Title').first()
    await title.fill('Diary of the day')
    line.die()
    await press(page, 'Save')
    await leave(page)
    await page.waitForTimeout(1500)
    line.revive()
    setTimeout(() => line.close(), 9000)
    await page.waitForTimeout(5000)
    console.log(server.read(`forms/${id}/title`))
    console.log(
      readQuestions().map(({ title }) => title),
      questions,
    )
  }

const back = (page: Page) => page.locator('.ViewHeader__backButton:visible').click()
const startAnew = async (page: Page) => {
  await page.locator('.Page:visible').getByTitle('Options').filter({ visible: true }).last().click()
  await chooseEntry(page, 'New')
}

const WAYS: Way[] = process.env.NEW ? [leaveForm(startAnew)] : [leaveForm(back)]

export const leaveAndComeBack: Journey = {
  name: 'Leave dialogs and forms, and come back',
  async walk(visit) {
    await Promise.all(WAYS.map((way) => way(visit)))
  },
}
