/*
 * Lets phone and desk answer different questions of the same form response, so that an answer lost
 * when the two are merged comes to light. A sample response and its link are first copied to new
 * assets. Then `enter` fills in the next response for its device, and `isOnServer` demands the
 * answers of all devices that have entered it.
 */
import type { TestServer } from '../../services/test-server'
import type { FormResponseRecord } from '../../src/forms/form-record'
import { addCopies } from './copies'
import type { Device, Work } from './work'

const ASSET = 'Scar Top mast'
const TAG = 'Power supply'
const RESPONSES = 'form-responses'
/** Each device answers a question of its own, by a text. */
const QUESTIONS: Record<Device, number> = { phone: 0, desk: 3 }

type Answers = FormResponseRecord['responses']

/** Two members answer what the same tags ask of many assets. */
export function buildTagWork(server: TestServer): Work {
  const total = 30
  const tag = server.idOf('data-tags', TAG)
  // Links and responses are both stored under the id of the asset followed by that of the tag, so
  // one key finds either.
  const sample = server.idOf('assets', ASSET) + tag
  const [link, response] = ['data-tag-links', RESPONSES].map(
    (name) => server.read(`${name}/${sample}`) as { form: string; formVersion: string },
  )
  // Their role does not let them describe assets.
  server.write({ '_roles-meta/user/links/permissions/asset_data-tags_edit': true })
  const responses = addCopies(server, 'assets', ASSET, total).map((asset) => {
    const id = asset + tag
    const target = { id: asset, collection: 'assets' }
    server.write({
      [`${RESPONSES}/${id}`]: { ...response, target },
      [`data-tag-links/${id}`]: { ...link, taggable: target, response: id },
    })
    return id
  })
  const { form, formVersion } = response as NonNullable<typeof response>
  const fields = JSON.parse(
    String(server.read(`form-versions/${form}/${formVersion}/fields`)),
  ) as FormResponseRecord['fields']
  const readAnswers = (id: string) =>
    JSON.parse(String(server.read(`${RESPONSES}/${id}/fields`))) as Answers
  const entered: Record<Device, string[]> = { phone: [], desk: [] }
  const isThere = (id: string, device: Device) => {
    // `Object` turns a missing answer into an empty object, so a question without an answer gives
    // undefined instead of throwing.
    const { result } = Object(readAnswers(id)[QUESTIONS[device]])
    return result?.value === device
  }

  return {
    name: 'answers to tags',
    total,
    calls: ['queue/form-responses/update'],
    async enter(page, device) {
      // Each device counts its own entries and walks the same list from its start: the third entry
      // of the phone and the third of the desk both go to `responses[2]`.
      const id = responses[entered[device].length] ?? ''
      const formResponse = { id, formVersion, fields, responses: readAnswers(id) }
      const record = { id, collection: RESPONSES, name: TAG, formResponse }
      // The answer is the name of the device itself, which is what `isThere` looks for.
      const answers = { [fields[QUESTIONS[device]]?.id ?? '']: device }
      await page.evaluate((draft) => window.hands.fillIn(draft), { record, answers })
      entered[device].push(id)
      return [id]
    },
    // An id is the same for both devices, so a response counts only once neither answer is
    // missing; a device that has not entered it yet is passed over.
    isOnServer: (id) =>
      (['phone', 'desk'] as const).every(
        (device) => !entered[device].includes(id) || isThere(id, device),
      ),
    findFaults: () => [],
  }
}
