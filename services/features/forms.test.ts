// @vitest-environment node
import { describe, expect, it } from 'vitest'
import type { FormField } from '../../src/forms/fields/form-field'
import { enterCompany } from '../test-company'

/**
 * All tests below share this server and company. The supervisor may create and change forms, while
 * the rigger may only read them.
 */
const {
  server,
  org: orgId,
  power_user: supervisor,
  user: rigger,
} = await enterCompany('power_user', 'user')

/**
 * The question has no version yet: it gets one when its form is stored.
 */
const text = (id: string, title: string): FormField => ({
  id,
  title,
  description: '',
  type: 'text_short',
  options: { required: false, isNumber: false },
})

const make = async (fields: FormField[], title = 'Paint') => {
  const body = { title, fields, organization: { id: orgId, collection: 'organizations' } }
  const answer = await supervisor.call('POST', '/forms', body)
  return (answer.body as { id: string }).id
}
const change = (id: string, body: object) => supervisor.call('PATCH', `/forms/${id}`, body)
const currentVersion = (id: string) => server.read(`forms/${id}/currentVersion`) as string
/**
 * The default is worked out at each call, so `questions(id)` follows the newest version, while a
 * version passed in shows an earlier one.
 */
const questions = (id: string, version = currentVersion(id)): FormField[] =>
  JSON.parse(server.read(`form-versions/${id}/${version}/fields`) as string)

describe('a form', () => {
  it('gets a version for other questions only, and keeps the earlier ones', async () => {
    const id = await make([text('a', 'Colour'), text('b', 'Coats')])
    // Read back from the store, the questions carry their versions, which the input of `make` did
    // not have.
    const [first, before] = [currentVersion(id), questions(id)]
    // Sending the same questions back with another title for the form must not make a new version.
    await change(id, { title: 'Varnish', fields: before })
    expect(currentVersion(id)).toBe(first)

    const [colour, coats] = before as [FormField, FormField]
    // Only the second question differs, so it alone gets a new version of its own, though the form
    // as a whole gets one too.
    await change(id, { fields: [colour, { ...coats, title: 'Layers' }] })
    expect(currentVersion(id)).not.toBe(first)
    expect(questions(id, first)).toEqual(before)
    const versions = questions(id).map(({ version }) => version)
    expect(versions[0]).toBe(colour.version)
    expect(versions[1]).not.toBe(coats.version)

    // This is the earlier Coats question, from before it became Layers, now in first place. It
    // comes back with its old version, and neither the new order nor the `legacy` mark gives
    // Colour another.
    await change(id, { fields: [coats, { ...colour, legacy: true }] })
    expect(questions(id).map(({ version }) => version)).toEqual([coats.version, colour.version])
  })

  it('is named in its organization, whose members can read it', async () => {
    const id = await make([text('a', 'Colour')], 'Ladder check')
    // A function, because the entry is read again after each change: renamed, then gone.
    const entry = () => server.read(`organizations-meta/${orgId}/links/forms/${id}`)
    expect(entry()).toEqual({ title: 'Ladder check' })
    await change(id, { title: 'Ladders', description: 'Weekly' })
    // The entry holds the title alone; the new description stays in the form itself.
    expect(entry()).toEqual({ title: 'Ladders' })
    // The filter is in small letters and the title is not, so the search has to ignore case.
    const path = `/organizations/${orgId}/forms?page=0&pageSize=100&filter=ladders`
    expect((await rigger.call('GET', path)).body).toMatchObject({
      list: [{ id, title: 'Ladders', description: 'Weekly', ETag: expect.any(String) }],
      hasMore: false,
      total: 1,
    })
    // Reading the list worked for the rigger just above, so these refusals concern the right to
    // change, not membership.
    for (const [method, body] of [['PATCH', { title: 'Mine' }], ['DELETE']] as const)
      expect((await rigger.call(method, `/forms/${id}`, body)).status).toBe(401)
    expect((await supervisor.call('DELETE', `/forms/${id}`)).status).toBe(200)
    // Both the entry in the organization and all stored versions go with the form.
    expect([entry(), server.read(`form-versions/${id}`)]).toEqual([null, null])
  })

  it('takes along the requirements that ask for it, with their answers', async () => {
    const formId = await make([text('a', 'Colour')])
    const projectId = server.idOf('projects', 'Mast strengthening 2026')
    // The sample project gives the task and the requirement a place to belong to.
    const post = async (collection: string, body: object) => {
      const answer = await supervisor.call('POST', `/${collection}`, { orgId, projectId, ...body })
      return (answer.body as { id: string }).id
    }
    const taskId = await post('tasks', { name: 'Paint the mast' })
    const id = await post('form-requirements', { name: 'Record', taskId, formId })
    // Creating the requirement has also made a response, and its id is kept in `formResponse`.
    const requirement = server.read(`form-requirements/${id}`) as { formResponse: string }
    const answers = () => server.read(`form-responses/${requirement.formResponse}`)
    expect(answers()).toMatchObject({ form: formId })
    // Deleting the form alone must remove the requirement and, through it, the response.
    await supervisor.call('DELETE', `/forms/${formId}`)
    expect([server.read(`form-requirements/${id}`), answers()]).toEqual([null, null])
  })

  // Each row is a list of arguments, so `fields` is in turn an object instead of a list, a
  // question of an unknown type, and a list with null in it.
  it.each([[{}], [[{ id: 'a', title: 'A', type: 'poem' }]], [[null]]])(
    'takes no %j for questions',
    async (fields) => {
      const id = await make([text('a', 'Colour')])
      expect((await change(id, { fields })).status).toBe(400)
      // The refused change has left the one question of the form in place.
      expect(questions(id)).toHaveLength(1)
    },
  )
})

describe('a response', () => {
  it('is stored with dates as numbers, and told which question each answer belongs to', async () => {
    const form = await make([text('a', 'Colour'), text('b', 'Coats'), text('c', 'By')])
    const target = { id: server.idOf('assets', 'Scar Top mast'), collection: 'assets' }
    const formVersion = currentVersion(form)
    // The first answer has neither id nor type and gets both from the question in the same
    // position. The null in the middle must stay, or later answers would move up to the wrong
    // question. The answer marked `legacy` is stored as it came, without a type.
    const answers = [{ result: { value: 'Red' } }, null, { id: 'c', legacy: true }]
    const input = { orgId, form, formVersion, target, fields: answers }
    const { statusCode, responseId } = await supervisor.command('form-responses/create', input)
    expect(statusCode).toBe(200)
    const stored = () =>
      JSON.parse(server.read(`form-responses/${responseId}/fields`) as string) as unknown[]
    expect(stored()).toEqual([
      { id: 'a', type: 'text_short', result: { value: 'Red' } },
      null,
      { id: 'c', legacy: true },
    ])

    // The update sends one answer where three places were stored, and the stored list becomes just
    // that one.
    const fields = [{ id: 'a', type: 'text_short', result: { value: 'Blue' } }]
    const update = { id: responseId, fields }
    // The target is an asset, so changing its answers takes a right on that asset, which the
    // rigger lacks.
    expect((await rigger.command('form-responses/update', update)).statusCode).toBe(401)
    expect((await supervisor.command('form-responses/update', update)).statusCode).toBe(200)
    expect(stored()).toEqual(fields)
  })

  it('has the types of its questions, except where nobody has changed an older answer', async () => {
    const due: FormField = { ...text('c', 'Due'), type: 'date' }
    const form = await make([text('a', 'Colour'), text('b', 'Coats'), due])
    // The type `scale` fits none of the questions, which shows that the stored type comes from the
    // question and not from the sender.
    const answer = (id: string, value: unknown) => ({ id, type: 'scale', result: { value } })
    const create = (fields: object[]) =>
      supervisor.command('form-responses/create', {
        orgId,
        form,
        formVersion: currentVersion(form),
        target: { id: server.idOf('assets', 'Scar Top mast'), collection: 'assets' },
        fields,
      })
    const first = [answer('a', 'Red'), answer('b', 'Two'), answer('c', 5)]
    const { responseId } = await create(first)
    const path = `form-responses/${responseId}/fields`
    const types = () =>
      (JSON.parse(server.read(path) as string) as FormField[]).map(({ type }) => type)
    expect(types()).toEqual(['text_short', 'text_short', 'date'])
    // A date has to be a number: 5 was accepted above, while "soon" is refused.
    expect((await create([...first.slice(0, 2), answer('c', 'soon')])).statusCode).toBe(400)

    const [kept, changed] = JSON.parse(server.read(path) as string)
    // Written straight into the store, this changes the types under the same version, which a
    // change through the form would not do.
    server.write({
      [`form-versions/${form}/${currentVersion(form)}/fields`]: JSON.stringify(
        questions(form).map((question) => ({ ...question, type: 'text_long' })),
      ),
    })
    // The first answer goes back untouched and keeps `text_short`; the second has a new value and
    // takes the question's present type, `text_long`.
    const fields = [kept, { ...changed, result: { value: 'Three' } }]
    await supervisor.command('form-responses/update', { id: responseId, fields })
    expect(types()).toEqual(['text_short', 'text_long'])
  })

  it.each([{ formVersion: 'unknown' }, { fields: {} }, { form: 'unknown' }, { fields: null }])(
    'is refused with %j',
    async (fault) => {
      const form = await make([text('a', 'Colour')])
      // The fault is spread last, so it replaces one part of an input that is otherwise complete.
      const input = { orgId, form, formVersion: currentVersion(form), fields: [], ...fault }
      const { statusCode } = await supervisor.command('form-responses/create', input)
      expect(statusCode).toBe(400)
    },
  )
})
