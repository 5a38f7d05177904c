/*
 * Builds a piece of field work in which the phone and the desk each answer a different question of
 * the same forms. The forms are made through the server's API before the work starts, and both
 * devices go through them in the same order. Each answer is the name of its device, so a look into
 * the stored response tells whose answer arrived and whether one device's answers have displaced
 * the other's.
 */
import { SAMPLE_PASSWORD } from '../../services/sample-data'
import type { TestServer } from '../../services/test-server'
import type { FormRequirement } from '../../src/requirements/requirement-record'
import type { Device, Work } from './work'

const OWNER = 'ines.okafor@example.com'
const COLLECTION = 'form-requirements'
/** Each device answers a question of its own in every form. */
const QUESTIONS: Record<Device, number> = { phone: 0, desk: 1 }

/** Asks for forms as the office does, and gives them as a page shows them. */
async function askForForms(server: TestServer, total: number) {
  // Empty only for the request that signs in; `ask` reads it anew at each call, so the later ones
  // carry the owner's token.
  let token = ''
  const ask = async <Answer>(method: string, path: string, body?: object): Promise<Answer> => {
    const headers = { Authorization: `Bearer ${token}` }
    const sent = { method, headers, body: JSON.stringify(body) }
    return (await fetch(`${server.url}/api/${path}`, sent)).json()
  }
  const owner = { grantType: 'password', username: OWNER, password: SAMPLE_PASSWORD }
  const { idToken } = await ask<{ idToken: string }>('POST', 'auth/token', owner)
  token = idToken
  const taskId = server.idOf('tasks', 'Check the delivered bracing against the drawing')
  const form = { taskId, formId: server.idOf('forms', 'Delivery note'), name: 'Lorry' }
  const forms: FormRequirement[] = []
  while (forms.length < total) {
    const { id } = await ask<{ id: string }>('POST', COLLECTION, form)
    forms.push((await ask<{ item: FormRequirement }>('GET', `${COLLECTION}/${id}`)).item)
  }
  return forms
}

/** Two members fill in the same forms. */
export async function buildFormWork(server: TestServer): Promise<Work> {
  const total = 50
  const forms = await askForForms(server, total)
  // The responses each device has filled in. The length of a list is also the position of that
  // device's next form.
  const entered: Record<Device, string[]> = { phone: [], desk: [] }
  // The server keeps the fields of a response as JSON text within the record.
  const readAnswers = (response: string) => {
    const { fields } = server.read(`form-responses/${response}`) as { fields: string }
    return JSON.parse(fields) as { result?: { value?: unknown } }[]
  }
  const isThere = (response: string, device: Device) =>
    readAnswers(response)[QUESTIONS[device]]?.result?.value === device

  return {
    name: 'forms',
    total,
    calls: [`/api/${COLLECTION}/`],
    async enter(page, device) {
      // After two forms on the phone, its next is `forms[2]`, wherever the desk is. The position
      // moves on only after the page has taken the answers, so calls for one device must follow
      // each other, and there may be no more than `total` of them.
      const requirement = forms[entered[device].length] as FormRequirement
      const { id = '', fields = [] } = requirement.formResponse ?? {}
      const answers = { [fields[QUESTIONS[device]]?.id ?? '']: device }
      await page.evaluate((draft) => window.hands.fillIn(draft), { record: requirement, answers })
      entered[device].push(id)
      return [id]
    },
    // Both devices may have entered the same response, so it counts as there only when the answer
    // of each device that did is in it. A device that has not come to this form yet is passed
    // over.
    isOnServer: (id) =>
      (['phone', 'desk'] as const).every(
        (device) => !entered[device].includes(id) || isThere(id, device),
      ),
    findFaults: () => [],
  }
}
