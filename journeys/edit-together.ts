import type { Page } from 'playwright-core'
import { SAMPLE_PASSWORD } from '../services/sample-data'
import type { TestServer } from '../services/test-server'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, chooseEntry, ORGANIZATION, press } from './steps'

interface Case {
  collection: string
  /** The name of the record. */
  name: string
  /** Comes to the dialog from where the former case has ended. */
  edit(page: Page): Promise<unknown>
  /** The label and the name of a field that both members change. */
  shared: [label: string, name: string]
  /** Another one, which only the colleague changes. */
  other: string
}

const card = (page: Page, name: string) => page.locator('.card:visible', { hasText: name }).first()

const CASES: Case[] = [
  {
    collection: 'organizations',
    name: ORGANIZATION,
    async edit(page) {
      await card(page, ORGANIZATION).getByTitle('Options').click()
      await chooseEntry(page, 'Edit Organization')
    },
    shared: ['Description', 'description'],
    other: 'name',
  },
  {
    collection: 'projects',
    name: 'Mast strengthening 2026',
    async edit(page) {
      await chooseCard(page, ORGANIZATION)
      await card(page, 'Mast strengthening 2026').getByTitle('Options').click()
      await chooseEntry(page, 'Tasks')
      await press(page, 'Edit')
    },
    shared: ['Description', 'description'],
    other: 'name',
  },
]

/** A member without a browser, who changes records as quickly as one that types elsewhere. */
async function findColleague({ url }: TestServer) {
  const call = async (method: string, path: string, body: object, token?: string) => {
    const headers = { Authorization: `Bearer ${token}` }
    const answer = await fetch(`${url}/api/${path}`, {
      method,
      headers,
      body: JSON.stringify(body),
    })
    expectSeen(answer.ok, `an answer to ${method} ${path}, not ${answer.status}`)
    return answer.json()
  }
  const username = 'tomas.berg@example.com'
  const sign = { grantType: 'password', username, password: SAMPLE_PASSWORD }
  const { idToken } = await call('POST', 'auth/token', sign)
  return (collection: string, id: string, changes: object) =>
    call('PATCH', `${collection}/${id}`, changes, idToken)
}

/** Whatever two members make of one record, neither undoes unseen what the other has saved. */
export const editTogether: Journey = {
  name: 'Edit the same records as a colleague',
  async walk({ page, open, server }) {
    const change = await findColleague(server)
    await open('/app/organizations')
    await logIn(page)
    for (const { collection, name, edit, shared, other } of CASES) {
      const [label, property] = shared
      const id = server.idOf(collection, name)
      await edit(page)
      const field = page.locator('.Modal, form-dialog').last().getByLabel(label)
      await field.fill('Written by me')
      await change(collection, id, { [property]: 'Written by Tomas', [other]: `${name} 2` })
      await press(page, 'Save')
      await page
        .locator('.Conflict', { hasText: 'Written by Tomas' })
        .getByText('Written by me')
        .click()
      await press(page, 'Save')
      await expectSoon(
        () => server.read(`${collection}/${id}/${property}`) === 'Written by me',
        `my ${label} of ${name}`,
      )
      expectSeen(
        server.read(`${collection}/${id}/${other}`) === `${name} 2`,
        `what Tomas has saved of ${name}`,
      )
      await change(collection, id, { [other]: name })
      await page.locator('.Modal, form-dialog').last().waitFor({ state: 'detached' })
    }
  },
}
