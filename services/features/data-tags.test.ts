// @vitest-environment node
import { describe, expect, it } from 'vitest'
import { enterCompany } from '../test-company'

/**
 * The cases share this server and its records, so their order counts. The one that deletes the
 * form 'Power supply' has to come after the first, which looks that form up by name.
 */
const {
  server,
  org: orgId,
  power_user: supervisor,
  user: rigger,
} = await enterCompany('power_user', 'user')
const taggable = { id: server.idOf('assets', 'Hawes cabinet 3'), collection: 'assets' }

/**
 * Members are spread last, so a case can replace any default, such as a form for the tag or an
 * appliesTo that limits it.
 */
const make = async (members: object = {}) => {
  const input = { name: 'Steep roof', form: null, appliesTo: null, orgId, ...members }
  const { dataTagId = '' } = await supervisor.command('data-tags/create', input)
  return dataTagId
}
/**
 * The rigger does the linking, not the supervisor who made the tags: using a tag asks for less
 * than editing one.
 */
const change = async (way: 'link' | 'unlink', tags: string[], members: object = {}) => {
  const input = { orgId, taggable, tags, ...members }
  return (await rigger.command(`data-tags/${way}`, input)).statusCode
}
/**
 * A link's id is the record's id followed by the tag's, and its entry in the record's list bears
 * the same id.
 */
const entryOf = (tag: string) =>
  server.read(`assets-meta/${taggable.id}/links/data-tags/${taggable.id}${tag}`)
const answers = (tag: string) =>
  JSON.parse(String(server.read(`form-responses/${taggable.id}${tag}/fields`)))
const namesOnCard = async () => {
  const { body } = await rigger.call('GET', `/assets/${taggable.id}`)
  return (body as { item: { tags: string[] } }).item.tags
}

describe('a data tag', () => {
  it('gives a record answers of its own, which it finds again when the tag comes back', async () => {
    const form = server.idOf('forms', 'Power supply')
    const [plain, asking] = [await make(), await make({ name: 'Meter', form })]
    // The first tag is named twice. The second mention must neither fail the request nor add
    // another link.
    expect(await change('link', [plain, asking, plain])).toBe(200)
    const response = taggable.id + asking
    expect([entryOf(plain), entryOf(asking)]).toEqual([
      { name: 'Steep roof' },
      { name: 'Meter', response },
    ])
    // The response exists with its four fields as soon as the tag is linked, before anybody has
    // answered.
    expect(answers(asking)).toHaveLength(4)
    expect(await namesOnCard()).toEqual(['Meter', 'Power supply', 'Steep roof'])

    const fields = [{ result: { value: '0815' } }]
    await supervisor.command('form-responses/update', { id: response, fields })
    await change('unlink', [asking])
    // Unlinking clears the entry on both sides, the record's and the tag's, but leaves the
    // response where it was.
    expect([entryOf(asking), server.read(`data-tags-meta/${asking}/links/tagged`)]).toEqual([
      null,
      null,
    ])
    await change('link', [asking])
    // toMatchObject wants arrays of equal length, so a fresh response with four fields would fail
    // here. Only the one saved answer passes.
    expect(answers(asking)).toMatchObject(fields)

    await supervisor.command('data-tags/update', { id: asking, name: 'Meters' })
    expect(entryOf(asking)).toEqual({ name: 'Meters', response })
    // Unlike an unlink, deleting the tag takes the answers along.
    await supervisor.command('delete', { id: asking, collection: 'data-tags' })
    expect([entryOf(asking), server.read(`form-responses/${response}`)]).toEqual([null, null])
    expect(await namesOnCard()).toEqual(['Power supply', 'Steep roof'])
  })

  it('asks nothing more when its form is deleted', async () => {
    const created = {
      title: 'Short-lived',
      fields: [],
      organization: { id: orgId, collection: 'organizations' },
    }
    const { id: form } = (await supervisor.call('POST', '/forms', created)).body as { id: string }
    const tag = await make({ name: 'Brief', form })
    await change('link', [tag])
    await supervisor.call('DELETE', `/forms/${form}`)
    expect([server.read(`data-tags/${tag}/form`), entryOf(tag)]).toEqual([null, { name: 'Brief' }])
    await change('unlink', [tag])
  })

  it('asks nothing of a record either that had been without it when its form was deleted', async () => {
    const form = server.idOf('forms', 'Power supply')
    const tag = await make({ name: 'Fuses', form })
    await change('link', [tag])
    await change('unlink', [tag])
    // The tag is not linked at this moment, so no link is there to be changed. What counts is that
    // the later link finds the tag without a form and asks for no response.
    await supervisor.call('DELETE', `/forms/${form}`)
    await change('link', [tag])
    expect(entryOf(tag)).toEqual({ name: 'Fuses' })
    await change('unlink', [tag])
  })

  it('keeps its name once others know it', async () => {
    const id = await make()
    // Written straight to the store, as no command sets this date. 61 minutes are just past the
    // hour in which a tag may be renamed.
    server.write({ [`data-tags/${id}/dateCreated`]: Date.now() - 61 * 60_000 })
    const update = (members: object) => supervisor.command('data-tags/update', { id, ...members })
    expect((await update({ name: 'Flat roof' })).statusCode).toBe(400)
    // Only a changed name is refused; other fields of an old tag stay open to change.
    expect((await update({ description: 'Above 30°' })).statusCode).toBe(200)
  })

  it('is refused where it does not belong', async () => {
    const elsewhere = await make({ appliesTo: ['projects'] })
    expect(await change('link', [elsewhere])).toBe(400)
    const plain = await make()
    expect(await change('link', [plain], { orgId: 'another' })).toBe(400)
    const project = { id: server.idOf('projects', 'Mast'), collection: 'projects' }
    expect(await change('link', [plain], { taggable: project })).toBe(400)
    expect(entryOf(plain)).toBeNull()
  })

  it('is made, changed and deleted by those who may', async () => {
    const id = await make()
    for (const [method, members] of [
      ['data-tags/create', { name: 'Mine', orgId }],
      ['data-tags/update', { id, name: 'Mine' }],
      ['delete', { id, collection: 'data-tags' }],
      ['delete', { id: taggable.id + id, collection: 'data-tag-links' }],
    ] as const) {
      // Both deletions need a link that exists, or their refusal would prove little. The second
      // call finds the tag linked already and changes nothing.
      if (method === 'delete') await change('link', [id])
      expect([method, (await rigger.command(method, members)).statusCode]).toEqual([method, 401])
    }
    // The link and the old name have outlived all four refusals.
    expect(entryOf(id)).toEqual({ name: 'Steep roof' })
  })
})
