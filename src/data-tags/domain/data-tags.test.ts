/*
 * Sends the tag commands to a sample app, and checks both the bodies that go out and the records
 * that can be read back. One app serves all tests, while the spy on addTask is renewed before each
 * and lets calls through unless a test mocks the reply.
 */
import { beforeAll, beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { provideCurrentOrganization } from '~/core-utilities/current-organization'
import type { Services } from '~/platform/services'

let app: SampleApp
let orgId: string

beforeAll(async () => {
  app = await startSampleApp()
  orgId = app.idOf('organizations', 'Calder Valley Field Services')
  const organization = { id: orgId, collection: 'organizations' }
  // Link commands take their orgId from here, so it has to be in place before the first one.
  provideCurrentOrganization(() => organization)
  return app.stop
})

let sent: MockInstance<Services['FirebaseQueueService']['addTask']>

beforeEach(() => {
  sent = vi.spyOn(app.get('FirebaseQueueService'), 'addTask')
  return () => vi.restoreAllMocks()
})

/**
 * Serialising drops undefined fields and keeps null ones, which is why the create body below has
 * appliesTo but no description.
 */
const bodies = () => sent.mock.calls.map(([body]) => JSON.parse(JSON.stringify(body)))

it('stores a tag and its changes, and nothing that was not changed', async () => {
  const Tag = app.get('DataTagDomain')
  const draft = Tag.$factory.create()
  // The name may not be blank, and the draft has none yet.
  expect(draft.$validate()).toBe(false)
  draft.name = 'Lightning rod'
  const form = await app.get('FormDomain').$get(app.idOf('forms', 'Power supply'))
  draft.form = form
  expect(draft.$validate()).toBe(true)
  const tag = await Tag.create(draft)
  if (!tag) throw new Error('There is no tag')
  expect(String(tag)).toBe('Lightning rod')
  expect(tag.$getLink('form').id).toBe(form?.$id)

  tag.description = 'On the roof'
  await Tag.update(tag)
  expect(tag.$isDirty()).toBe(false)
  const method = 'data-tags/'
  expect(bodies()).toEqual([
    {
      method: `${method}create`,
      id: tag.$id,
      name: 'Lightning rod',
      form: form?.$id,
      appliesTo: null,
      orgId,
    },
    { method: `${method}update`, id: tag.$id, description: 'On the roof' },
  ])

  // Holds for one call only. A refusal gives undefined instead of a rejection.
  sent.mockResolvedValueOnce({ statusCode: 500 })
  expect(await Tag.create(draft)).toBeUndefined()
})

it('puts tags on a record, whose answers can be had from then on, and takes them off', async () => {
  const Tag = app.get('DataTagDomain')
  const asset = await app.get('AssetDomain').$get(app.idOf('assets', 'Hawes cabinet 3'))
  if (!asset) throw new Error('There is no asset')
  // The first tag has a form and the second has none, and the expected responses follow this
  // order.
  const tags = ['Corrosion protection', 'Coast'].map((name) => app.idOf('data-tags', name))
  await Tag.tagInstance(asset, tags)
  const links = Object.values((await asset.$getAllDataTagsList()) ?? {})
  // Finds each link by its tag, so the order in which links are listed doesn't matter. A link
  // without a response gives null, whose form reads as undefined.
  const responses = await Promise.all(
    tags.map((id) => links.find((link) => link?.tag === id)?.getResponse()),
  )
  expect(responses.map((response) => response?.form)).toEqual([
    app.idOf('forms', 'Corrosion protection'),
    undefined,
  ])
  await Tag.unTagInstance(asset, tags)
  const taggable = { id: asset.$id, collection: 'assets' }
  expect(bodies()).toEqual([
    { method: 'data-tags/link', orgId, taggable, tags },
    { method: 'data-tags/unlink', orgId, taggable, tags },
  ])
})

it('sends nothing without a network', async () => {
  const Tag = app.get('DataTagDomain')
  vi.spyOn(app.get('FirebaseConnectionService'), 'online', 'get').mockReturnValue(false)
  const link = { id: 'a', collection: 'assets' }
  // Kept as functions, so each command starts in its own turn and its rejection is awaited at
  // once. The empty draft gets as far as the network check, since create doesn't validate.
  for (const send of [() => Tag.tag(link, ['t']), () => Tag.create(Tag.$factory.create())])
    await expect(send()).rejects.toEqual({ code: 'default.error.offline.message' })
  expect(sent).not.toHaveBeenCalled()
})
