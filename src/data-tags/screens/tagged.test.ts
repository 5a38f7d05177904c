/*
 * Runs the controller of the tagging page against a sample app with its server data, store and
 * filter, while toasts, reports and the connection flag are replaced so that they can be checked
 * or set. One page is opened for the first three tests and lives through them, so their order
 * matters: the first sees the borne tags as stored, the second changes some, and the third taps
 * one that is still untouched. Lists arrive later than calls return, hence the waiting with
 * eventually.
 */
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { buildBaseFilterMixin } from '~/core-components/searching/filtering'
import { provideCurrentOrganization } from '~/core-utilities/current-organization'
import { eventually } from '~/domain/realtime/test-client'
import { DataTagsManageTaggedController } from './data-tags-tagged-controller'
import { buildDataTagsManageTaggedFilter } from './tag-filters'

const module = angular
  .module('test.data-tags', [])
  .value('$state', { current: { name: 'test' } })
  .factory('BaseFilterMixin', buildBaseFilterMixin)
  .factory('DataTagsManageTaggedFilter', buildDataTagsManageTaggedFilter).name

let app: SampleApp
let page: DataTagsManageTaggedController
const connection = { online: true }
const $toast = { showMessage: vi.fn(async () => 1), showI18nMessage: vi.fn() }
const report = vi.fn()

/**
 * The context menu and the dialogs get empty objects, as no test here opens them.
 */
const open = (taggable: unknown) =>
  new DataTagsManageTaggedController(
    app.get('$rootScope').$new(),
    app.get('$ngRedux'),
    { bindOrg: vi.fn() },
    $toast as never,
    {} as never,
    report,
    connection,
    app.get('DataTagDomain'),
    {} as never,
    app.get('DataTagsManageTaggedFilter'),
    {},
    taggable as never,
    'app.source',
    'app.manage',
  )

const names = () => (page.filteredList ?? []).map(String)
/**
 * Throws for a tag that is not listed, so a wrong name fails with a clear message and not with a
 * tap on undefined.
 */
const tagNamed = (name: string) => {
  const tag = page.filteredList?.find((it) => String(it) === name)
  if (!tag) throw new Error(`There is no tag "${name}"`)
  return tag
}
const toggle = (...wanted: string[]) => {
  for (const name of wanted) page.toggleSelect(tagNamed(name))
}
const texts = () => $toast.showMessage.mock.calls.map(([text]: unknown[]) => text)
const iconOf = (name: string) => page.getButtonIcon(tagNamed(name).$id)
const isOnItsWay = (name: string) => Boolean(page.getProgressIcon(tagNamed(name).$id))

beforeAll(async () => {
  app = await startSampleApp('admin', module)
  const orgId = app.idOf('organizations', 'Calder Valley Field Services')
  const organization = { id: orgId, collection: 'organizations' }
  provideCurrentOrganization(() => organization)
  app
    .get('$ngRedux')
    .dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(orgId)))
  const tag = { organization, createdBy: { id: app.userId, collection: 'users' } }
  // Budget applies to projects only, so it must not show for the asset that is opened below. The
  // two zones show that sorting ignores case and puts 9 before 10.
  app.server.write({
    'data-tags/t1': { ...tag, name: 'zone 10' },
    'data-tags/t2': { ...tag, name: 'Zone 9' },
    'data-tags/t3': { ...tag, name: 'Budget', appliesTo: '["projects"]' },
  })
  page = open(await app.get('AssetDomain').$get(app.idOf('assets', 'Scar Top mast')))
  // Six are the two zones written above and four tags of the sample data. The tests look up rows
  // by name, which works only once these have arrived.
  await eventually(() => expect(names()).toHaveLength(6))
  // Vitest calls the returned function when the tests are done.
  return app.stop
})

// Recorded calls are cleared and the connection is set back, but the page keeps its state from
// test to test.
beforeEach(() => {
  vi.clearAllMocks()
  connection.online = true
})

it('offers the tags for such a record, those that it bears first', async () => {
  const borne = ['Corrosion protection', 'Power supply']
  await eventually(() =>
    expect(names()).toEqual([...borne, 'Coast', 'Listed building', 'Zone 9', 'zone 10']),
  )
})

it('sends what was tapped in its order, and is done when the record shows it', async () => {
  await page.save()
  // A second tap takes the wish back, so this save has nothing to send, either.
  toggle('zone 10', 'zone 10')
  await page.save()
  expect(texts()).toEqual(Array(2).fill('You must select a tag first!'))

  const queue = vi.spyOn(app.get('FirebaseQueueService'), 'addTask')
  // The record bears Power supply, so this tap asks for its removal, while the other two are to be
  // added.
  toggle('Zone 9', 'Coast', 'Power supply')
  // The offline save has to leave all three wishes alone; the save after it proves that by sending
  // them without new taps.
  connection.online = false
  await page.save()
  expect(queue).not.toHaveBeenCalled()
  expect($toast.showI18nMessage.mock.lastCall?.[0].messageId).toBe('default.error.offline.message')
  connection.online = true
  await page.save()
  expect(queue.mock.calls.map(([{ method, tags }]) => [method, tags])).toEqual([
    ['data-tags/link', [tagNamed('Zone 9').$id, tagNamed('Coast').$id]],
    ['data-tags/unlink', [tagNamed('Power supply').$id]],
  ])
  // The first two texts are the errors from above. Adding and removing run side by side, so their
  // messages are sorted before they are compared.
  expect(texts().slice(2).sort()).toEqual(['Tag Removed!', 'Tags Added!'])
  // A reply alone does not end the progress: the row waits until the record's own list shows the
  // change.
  await eventually(() =>
    expect(['Coast', 'Power supply'].map((name) => [iconOf(name), isOnItsWay(name)])).toEqual([
      ['Close', false],
      ['Plus', false],
    ]),
  )
})

it('marks the tags whose change the server refused', async () => {
  // The refusal resolves and does not reject, so it is the check in apply that has to notice it.
  // With no tag left to count, there is no success message, and the texts stay empty.
  vi.spyOn(app.get('DataTagDomain'), 'tagInstance').mockResolvedValueOnce({ statusCode: 500 })
  toggle('Listed building')
  await page.save()
  const { $id } = tagNamed('Listed building')
  expect([texts(), iconOf('Listed building'), isOnItsWay('Listed building')]).toEqual([
    [],
    'Alert',
    false,
  ])
  const record = app.idOf('assets', 'Scar Top mast')
  expect(report).toHaveBeenCalledExactlyOnceWith(
    { statusCode: 500 },
    `Failed to add dataTag ${$id} to taggable ${record}`,
  )
})

it('leads back when there is nothing to tag', () => {
  const dispatch = vi.spyOn(app.get('$ngRedux'), 'dispatch')
  // This makes a second controller, so the shared page is not touched.
  open(null)
  expect($toast.showI18nMessage).toHaveBeenCalledWith({
    messageId: 'data.tags.errors.failed.to.load.message',
    type: 'error',
  })
  expect(dispatch.mock.lastCall?.[0]).toMatchObject({
    payload: { state: 'app.source', direction: 'back' },
  })
})
