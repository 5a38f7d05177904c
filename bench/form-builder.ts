/*
 * Measures how fast a very long form opens and how fast it answers to a key, in a browser with a
 * slowed processor. Both figures go through `openForms`, which has a server with sample data,
 * makes the form over its API, signs in, and opens the form once before it hands the page on. The
 * measuring functions rely on that state: the editor is open and the device already holds the
 * form.
 */
import type { Page } from 'playwright-core'
import { logIn } from '../journeys/log-in'
import { SAMPLE_PASSWORD, SAMPLE_SIGN_INS } from '../services/sample-data'
import type { TestServer } from '../services/test-server'
import { generateOptions } from '../src/forms/fields/field-options'
import { FIELD_TYPES } from '../src/forms/fields/field-type'
import { launchBrowser } from './browser'
import { withApp } from './built-app'
import type { Figure } from './figure'
import { measureSteps, SLOWDOWN, timeFrom } from './list-page'

const ORGANIZATION = 'Calder Valley Field Services'
const TITLE = 'Everything at once'
const FIELDS = 300
/** In ms: the page has come to rest. */
const PAUSE = 700

/**
 * Goes round the field types, so that the form has all of them in turn: with ten types, questions
 * 1 and 11 would be alike in type. Titles count from one but ids from zero, so `q0` is "Question
 * 1".
 */
const question = (at: number) => {
  const type = FIELD_TYPES[at % FIELD_TYPES.length] ?? 'text_short'
  const title = `Question ${at + 1}`
  return {
    id: `q${at}`,
    title,
    description: 'As on the plan',
    type,
    options: generateOptions(type),
  }
}

async function makeForm({ url, idOf }: TestServer) {
  const post = async (path: string, body: object, token = '') => {
    const headers = { Authorization: `Bearer ${token}` }
    const answer = await fetch(`${url}/api/${path}`, {
      method: 'POST',
      headers,
      body: JSON.stringify(body),
    })
    // Stops at once with path and status, since a form that was not made would only show later as
    // a wait that runs out.
    if (!answer.ok) throw new Error(`${path}: ${answer.status}`)
    return answer.json()
  }
  // The token belongs to the first sample sign-in, and the form is then posted in that name.
  const username = SAMPLE_SIGN_INS[0]?.email
  const grant = { grantType: 'password', username, password: SAMPLE_PASSWORD }
  const { idToken } = await post('auth/token', grant)
  const fields = Array.from({ length: FIELDS }, (_, at) => question(at))
  await post('forms', { title: TITLE, fields, orgId: idOf('organizations', ORGANIZATION) }, idToken)
}

/** Opens the list of forms with the processor slowed, once the long one has been looked at. */
const openForms = (use: (page: Page) => Promise<number>) =>
  withApp(
    async (server) => {
      await makeForm(server)
      const browser = await launchBrowser()
      try {
        const page = await browser.newPage({ viewport: { width: 1280, height: 800 } })
        await page.goto(`${server.url}/#/app/organizations`)
        await logIn(page)
        await page.locator('.card', { hasText: ORGANIZATION }).click()
        await page.getByTitle('Forms').click()
        // This first look brings the form to the device, so that the figures leave out its first
        // loading.
        await openForm(page)
        const session = await page.context().newCDPSession(page)
        // Slowed only now, so that signing in and the first look run at full speed.
        await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
        return await use(page)
      } finally {
        // Also reached when a step fails, so that no browser is left running.
        await browser.close()
      }
    },
    { hasSampleData: true },
  )

const openForm = async (page: Page) => {
  await page.locator('.item', { hasText: TITLE }).getByTitle('Edit').click()
  await page.locator('.FieldCard').first().waitFor()
}

/**
 * Each step leaves the form and opens it again, so it must begin with the form open and ends that
 * way too. Only the opening is timed: the old cards have to be gone first, or the wait for a card
 * would be met by one of them, and the pause keeps the work of closing out of the time.
 */
const measureOpening = (page: Page) =>
  measureSteps(async () => {
    await page.getByTitle('Back').last().click()
    await page.locator('.FieldCard').first().waitFor({ state: 'detached' })
    await page.waitForTimeout(PAUSE)
    return [await timeFrom(page, 'click', '.FieldCard__name', () => openForm(page))]
  })

/** Runs in the page: shows the next cards that were not drawn yet, if there are any. */
const SCROLL_ON = `(() => {
  const row = document.querySelector('.FieldCards__row:not(:has(.FieldCard))')
  row?.scrollIntoView()
  return Boolean(row)
})()`
const SCROLL_PAUSE = 100

/** With all cards drawn, as after a look at the whole form. */
const measureKeystroke = async (page: Page) => {
  // Each turn scrolls to the first row without a card and gives the page time to draw it. A row
  // that is still empty is simply found again, and the loop ends when none is left.
  while (await page.evaluate<boolean>(SCROLL_ON)) await page.waitForTimeout(SCROLL_PAUSE)
  await page.locator('.FieldCard__toggle').first().click()
  await page.locator('.FieldCard_open input').first().focus()
  return measureSteps(async () => {
    const times: number[] = []
    // Three times for each step. The last key takes back the "b", so the text grows by just one
    // letter a step.
    for (const key of ['a', 'b', 'Backspace'])
      times.push(await timeFrom(page, 'keydown', 'input', () => page.keyboard.press(key)))
    return times
  })
}

/**
 * Each figure calls `openForms` by itself and so gets its own server, browser and form; typing in
 * one can't change the other.
 */
export const formFigures: Figure[] = [
  {
    name: `A form of ${FIELDS} fields that the device holds until its first cards show, processor slowed four times`,
    budget: 500,
    unit: 'ms',
    measure: () => openForms(measureOpening),
  },
  {
    name: `A keystroke in a form of ${FIELDS} fields until it shows, processor slowed four times`,
    budget: 100,
    unit: 'ms',
    measure: () => openForms(measureKeystroke),
  },
]
