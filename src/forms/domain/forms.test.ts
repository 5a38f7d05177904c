/*
 * Runs the form and response classes against one sample server that is started once for all the
 * tests. What a test stores stays there for the later ones, so they find records by title or by
 * asset, and undo local edits that would linger. Saves go out as requests or commands, while new
 * versions and the answers of others come back through bound records, which is why several checks
 * poll.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import type { Answer } from '~/forms/fields/answer'
import { generateOptions } from '~/forms/fields/field-options'
import type { FormField } from '~/forms/fields/form-field'

let app: SampleApp

beforeAll(async () => {
  const { fetch } = globalThis
  app = await startSampleApp()
  // Requests to the page's own origin go to the sample server instead. The real `fetch` is taken
  // beforehand, as the stub would otherwise call itself.
  vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
    fetch(url.replace(location.origin, app.server.url), init),
  )
  // Vitest runs a function returned from here as the teardown.
  return app.stop
})

const text = (id: string): FormField => ({
  id,
  title: `Question ${id}`,
  description: '',
  type: 'text_short',
  options: generateOptions('text_short'),
})

const draftForm = (title: string) => {
  const id = app.idOf('organizations', 'Calder Valley Field Services')
  const organization = { id, collection: 'organizations' }
  return app.get('FormDomain').$factory.create({ title, organization })
}
const makeForm = async (fields: FormField[]) => {
  const form = await app.get('FormDomain').createForm(draftForm('Paint'), fields)
  // `createForm` does not set the version itself; it arrives through the binding. Responses made
  // before that would name no version.
  await expect.poll(() => form.currentVersion).toBeTruthy()
  return form
}

const responsesOf = (asset: string) => {
  const responses = app.server.read('form-responses') as Record<string, { target?: { id: string } }>
  const id = app.idOf('assets', asset)
  return Object.keys(responses).filter((key) => responses[key]?.target?.id === id)
}

describe('a form', () => {
  it('is stored with its questions, and has no edits afterwards', async () => {
    const Form = app.get('FormDomain')
    const form = await makeForm([text('a')])
    expect([form.$isPersisted(), String(form), form.isEmpty()]).toEqual([true, 'Paint', false])
    const first = await form.getCurrentVersion()
    expect(first?.fields).toEqual([{ ...text('a'), version: expect.any(String) }])

    form.title = 'Varnish'
    const saved = Form.updateForm(form, [text('a'), text('b')])
    // This edit falls between the call and its reply. The save may settle the title only, so the
    // description has to remain as the one unsaved change.
    form.description = 'Typed meanwhile'
    await saved
    expect([form.$getOriginalValue('title'), form.$serialize()]).toEqual([
      'Varnish',
      { description: 'Typed meanwhile' },
    ])
    // The id of the new version also comes through the binding. Read too early, the current
    // version could still be the one with a single question.
    await expect.poll(() => form.currentVersion).not.toBe(first?.id)
    expect((await Form.getCurrentVersion(form.$id))?.fields).toHaveLength(2)
    expect(await Form.getVersion(form.$id, first?.id as string)).toEqual(first)
    expect(await Form.getVersion(form.$id, 'unknown')).toBeNull()
  })

  it('is one form, also when it is sent again because no answer came', async () => {
    const Form = app.get('FormDomain')
    const draft = draftForm('Glue')
    draft.description = 'For wood'
    const { fetch } = globalThis
    // The request does reach the server, and only the reply is lost: the form is stored although
    // its caller sees a failure.
    vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
      await fetch(...request)
      throw new TypeError('The answer was lost')
    })
    await expect(Form.createForm(draft, [text('a')])).rejects.toThrow()
    // Puts back the stub that leads to the sample server, not the native `fetch`.
    vi.stubGlobal('fetch', fetch)
    // The second attempt differs from the first in its description and its questions, so the
    // checks below can tell that it replaced what was stored, rather than being ignored as a
    // repeat.
    draft.description = null
    expect(await Form.createForm(draft, [text('a'), text('b')])).toBe(draft)
    const forms = Object.values(app.server.read('forms') as Record<string, { title: string }>)
    expect(forms.filter(({ title }) => title === 'Glue')).toEqual([
      expect.not.objectContaining({ description: expect.anything() }),
    ])
    await expect
      .poll(async () => (await draft.getCurrentVersion())?.fields)
      .toMatchObject([{ id: 'a' }, { id: 'b' }])
    expect(draft.$isDirty()).toBe(false)
  })
})

describe('a response', () => {
  it('from before a revision is shown with the questions of today', async () => {
    const Response = app.get('FormResponseDomain')
    const [id = ''] = responsesOf('Scar Top mast')
    const response = await Response.$get(id)
    const merged = await response?.getFields()
    // The stored answers belong to an older version, while the merged list carries the current
    // one.
    expect(merged?.formVersion).not.toBe(response?.formVersion)
    const answerTo = (title: string) => {
      const found = merged?.find(({ field }) => field.title === title)
      return (found?.response as Answer | undefined)?.result
    }
    expect(answerTo('Day of the inspection')).toEqual({ value: expect.any(Date) })
    expect(answerTo('Found on the mast')).toEqual([
      { id: 0, label: 'Loose bolts' },
      { id: 2, label: 'Bird nest' },
    ])
    expect(answerTo('Inspected by')).toEqual({ value: null })
    // The text only peeks at the form and falls back to its id, so the form is loaded first to get
    // its title.
    await response?.getForm()
    expect(String(response)).toMatch(/^Mast inspection submitted by .* on \w{3} \d+, \d{4}$/)
  })

  it('is stored by the server, and then follows what others answer', async () => {
    const Response = app.get('FormResponseDomain')
    const form = await makeForm([text('a')])
    const org = app.idOf('organizations', 'Calder Valley Field Services')
    const answer = (value: string) =>
      [Response.createFromFormField(text('a'))].map((entry) => ({
        ...entry,
        result: { value },
      }))
    const draft = Response.$factory.create({
      form: form.$id,
      formVersion: form.currentVersion,
      org,
    })
    draft.fields = answer('Red')
    expect(draft.$validate()).toBe(true)
    const response = await Response.createResponse(draft)
    if (!response) throw new Error('There is no response')
    expect(response.fields).toEqual(answer('Red'))

    response.fields = answer('Blue')
    expect(await Response.updateResponse(response)).toMatchObject({ statusCode: 200 })
    expect(response.$isDirty()).toBe(false)
    const path = `form-responses/${response.$id}/fields`
    expect(JSON.parse(String(app.server.read(path)))).toEqual(answer('Blue'))
    // Written past the client, as JSON text like the stored answers. It reaches the response only
    // if `updateResponse` has bound it again after its save.
    app.server.write({ [path]: JSON.stringify(answer('Green')) })
    await expect.poll(() => response.fields).toEqual(answer('Green'))
  })

  it('keeps what the server refused', async () => {
    const Response = app.get('FormResponseDomain')
    const [id = ''] = responsesOf('Bowland Knotts mast')
    const response = await Response.$get(id)
    if (!response) throw new Error('There is no response')
    // The server refuses a version that it does not know, and the edit must survive that refusal.
    response.formVersion = 'unknown'
    await expect(Response.updateResponse(response)).rejects.toMatchObject({ statusCode: 400 })
    expect(response.$serialize()).toEqual({ formVersion: 'unknown' })
    // Drops the edit, so that the record is not left changed in the shared app.
    response.$revert()
  })
})
