/*
 * Tests how feed entries become messages and links, and how a feed is read by pages, against a
 * sample app with its own server. One app serves the whole run, so what a test writes stays there,
 * and the reader tests use separate paths for that reason. The service under test gets mocks for
 * requests, navigation and toasts, which record its effects. Entries come from write, which
 * changes a valid default.
 */
import angular from 'angular'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { eventually } from '~/domain/realtime/test-client'
import { english } from '~/i18n/en'
import { buildPersonnelService } from '~/personnel/personnel-service'
import { translationModule } from '~/platform/translation'
import { feedRecordsModule } from './domain'
import type { FeedEntry } from './feed-entry'
import { buildFeedEntryService, type FeedEntryService } from './feed-entry-service'
import { type FeedContent, FeedReader } from './feed-reader'

/**
 * A recorded call means that the service asked the server to refresh an entry; several tests
 * demand that there is none.
 */
const requestWithAuth = vi.fn(async (_url: string, _init: RequestInit) => {})
const goToLink = vi.fn(async (): Promise<null> => null)
const showMessage = vi.fn()

const speakEnglish = ($translateProvider: angular.translate.ITranslateProvider) => {
  $translateProvider.translations('en', english).preferredLanguage('en')
}
// Tells AngularJS by name what to inject, independent of the parameter's own name.
speakEnglish.$inject = ['$translateProvider']

const feedModule = angular
  .module('test.feed', [translationModule, feedRecordsModule])
  .config(speakEnglish)
  .value('fetchUtils', { requestWithAuth })
  .value('appNavigatorService', { goToLink })
  .value('$toast', { showMessage, TOAST_TYPES: { error: 'error' } })
  .factory('PersonnelService', buildPersonnelService)
  .factory('feedEntryService', buildFeedEntryService).name

let app: SampleApp
let service: FeedEntryService
let project: { id: string; collection: string }
let ann: { id: string; collection: string }

// The app has to start first: the service and the ids are looked up in it. The project's id is
// found by its name, so that name has to exist in the sample data.
beforeAll(async () => {
  app = await startSampleApp('owner', feedModule)
  service = app.get('feedEntryService')
  project = { id: app.idOf('projects', 'Coast lights to LED'), collection: 'projects' }
  ann = { id: app.userId, collection: 'personnel' }
})
afterAll(() => app.stop())
// Clears the recorded calls but keeps implementations. The void drops the return value, since
// Vitest treats a function returned from this hook as a cleanup.
beforeEach(() => void vi.clearAllMocks())

/**
 * The spread is shallow: a data object in changes replaces the default one entirely, so p_status
 * is gone unless it is given again. The default value is the project's present name, so the entry
 * needs no refresh.
 */
const write = (changes: Partial<FeedEntry>): FeedEntry => ({
  id: 'e1',
  type: 'status_change',
  msg: 'projects.status.change.message',
  data: { c_status: 'approved', p_status: 'submitted' },
  feedable: { ...project, value: 'Coast lights to LED' },
  feedTarget: true,
  date: 1,
  ...changes,
})

/**
 * Refers to a person without a record, so the name stored in the entry is the one to show.
 */
const GONE = { id: 'gone', collection: 'personnel', value: 'Ann Lee' }
/**
 * Starts in lower case, as it follows a name. The case with the ".self" message puts a capital S
 * before slice(1), which gives "Status changed to Approved ...".
 */
const STATUS = 'status changed to Approved from Submitted by'
const schedule = (c_schedule: object) => ({ type: 'schedule_add', data: { c_schedule } })

// Each row holds whether the feed belongs to the record itself, the changes to the default entry
// and the expected text. In its own feed the record's name is left out; elsewhere it leads the
// sentence. Without changedBy the author is System. The dates are built in local time, so the
// result does not depend on the time zone; month 8 is September, and the time of day shows only
// with time set. The organization's entry yields no message.
it.each([
  [true, {}, 'Status changed to Approved from Submitted by System'],
  [true, { msg: 'projects.status.change.message.self' }, `S${STATUS.slice(1)} System`],
  [
    true,
    { data: { c_status: 'has_rejections', p_status: 'complete' } },
    'Status changed to Has Rejection from Complete by System',
  ],
  [false, {}, `Coast lights to LED ${STATUS} System`],
  [
    false,
    { data: { c_status: 'approved', p_status: 'submitted', changedBy: GONE } },
    `Coast lights to LED ${STATUS} Ann Lee`,
  ],
  [
    true,
    {
      msg: 'tasks.schedule.add.message',
      ...schedule({ date: new Date(2010, 8, 3, 12, 5, 8).getTime(), time: true }),
    },
    'Scheduled for Sep 3, 2010 12:05:08 PM by System',
  ],
  [
    true,
    { msg: 'tasks.schedule.add.message', ...schedule({ date: new Date(2010, 8, 3).getTime() }) },
    'Scheduled for Sep 3, 2010 by System',
  ],
  [
    true,
    {
      type: 'create_child',
      msg: 'projects.create.child.message',
      data: { type: { msg: 'projects.child.task.label' }, child: { value: 'Site office' } },
    },
    ' added task Site office',
  ],
  [false, { feedable: { id: 'o1', collection: 'organizations' } }, undefined],
])('in a feed of its own (%s) tells %j', async (isOwnFeed, changes, message) => {
  const shown = await service.buildData(write(changes), { ...project, isOwnFeed })
  expect(shown?.message).toBe(message)
  expect(requestWithAuth).not.toHaveBeenCalled()
})

// Searches the whole database as text, so nested msg keys, such as that of a child's type, are
// found as well. The Set drops repeats, and a failure lists the keys that lack an English text.
it('has a text for everything that the server tells', () => {
  const written = JSON.stringify(app.server.read('')).matchAll(/"msg":"([^"]+)"/g)
  const keys = new Set(Array.from(written, ([, key = '']) => key))
  expect([...keys].filter((key) => !Object.hasOwn(english, key))).toEqual([])
})

// Two outcomes are kept apart: an entry without a feedable resolves to null, while an unknown
// status or message key rejects with an error that names it.
it('leaves out what concerns no record, and cannot show an unknown status or event', async () => {
  const owner = { ...project, isOwnFeed: true }
  expect(await service.buildData(write({ feedable: undefined }), owner)).toBeNull()
  const unknown = write({ data: { c_status: 'past_due' } })
  await expect(service.buildData(unknown, owner)).rejects.toThrow('past_due')
  const untold = write({ msg: 'projects.moved.message' })
  await expect(service.buildData(untold, owner)).rejects.toThrow('projects.moved.message')
})

// Both stored names are out of date, yet the message shows the current ones. The entry is built
// twice and the list of requests must hold exactly one, so the second pass may not ask again. The
// double space after "from" comes from the missing p_status.
it('shows the names of today, and has the server write them once', async () => {
  const entry = write({
    data: { c_status: 'approved', changedBy: { ...ann, value: 'Ines Before' } },
    feedable: { ...project, value: 'Coast lights' },
  })
  const owner = { id: app.userId, collection: 'users', isOwnFeed: false }
  for (let count = 0; count < 2; count += 1)
    expect((await service.buildData(entry, owner))?.message).toBe(
      'Coast lights to LED status changed to Approved from  by Ines Okafor',
    )
  // The owner's collection and id lead to the path of the feed: users and the user's id give
  // users-meta/<id>/links/feed.
  expect(requestWithAuth.mock.calls).toEqual([
    [
      expect.stringMatching(/\/api\/activity-feed\/refresh\/e1$/),
      { method: 'POST', body: JSON.stringify({ path: `users-meta/${app.userId}/links/feed` }) },
    ],
  ])
})

// The expected name joins several records: task, project and place. Building all entries at once
// lets them meet records that are still loading; a half-built name would differ from the stored
// one and cause a needless refresh, so no request may be recorded.
it('takes no name for an old one while the records that it is made of still load', async () => {
  const place = `users-meta/${app.userId}/links/feed`
  const written = Object.entries(app.server.read(place) as Record<string, Omit<FeedEntry, 'id'>>)
  const owner = { id: app.userId, collection: 'users', isOwnFeed: false }
  // The server keeps the id as the key of an entry, so it is put back before building.
  const shown = await Promise.all(
    written.map(([id, entry]) => service.buildData({ ...entry, id }, owner)),
  )
  const name = 'Take down the old lamp - Coast lights to LED | Heysham harbour light'
  expect(shown.map((entry) => entry?.message).join()).toContain(name)
  expect(shown.filter((entry) => !entry?.message)).toEqual([])
  expect(requestWithAuth).not.toHaveBeenCalled()
})

// A feedTarget of true leads to the feedable, and an object leads to that object instead. The
// calls are compared loosely because the feedable also carries its value. In the last step
// navigation throws, and the service must turn that into one error toast and not reject.
it('leads to what an entry speaks of, and says when that is gone', async () => {
  const other = { id: 't1', collection: 'tasks' }
  await service.goToTarget(write({}))
  await service.goToTarget(write({ feedTarget: other }))
  expect(goToLink.mock.calls).toMatchObject([[project], [other]])
  goToLink.mockImplementation(() => {
    throw new Error('no such collection')
  })
  await service.goToTarget(write({}))
  expect(showMessage.mock.calls).toEqual([['Could not find source!', undefined, 'error']])
})

// Rows give the number of entries, the lengths seen in turn and the further queries. With 3, the
// first page is short, so none follows. With 15, the full page leaves open whether more exist, so
// one query runs and adds nothing. With 40, the second page adds 14 and the last 11: 15, 29, 40.
it.each([
  [3, [3], 0],
  [15, [15, 15], 1],
  [40, [15, 29, 40], 2],
])('reads a feed of %i entries by pages, and follows it', async (count, sizes, pages) => {
  const path = `projects-meta/${project.id}/links/${`feed${count}`}`
  // Padding keeps the keys in numeric order when sorted as text: key02 comes before key10.
  const keyOf = (index: number) => `${path}/key${String(index).padStart(2, '0')}`
  const add = (index: number) => app.server.write({ [keyOf(index)]: { ...write({}), date: index } })
  for (let index = 0; index < count; index += 1) add(index)

  const feed = app.get('FirebaseUtil').firebaseRef(path)
  // Spied on before the reader exists, so that its first query is counted too.
  const range = vi.spyOn(feed, 'range')
  const reader = new FeedReader(feed, async (entry) => ({ ...entry, icon: '' }))
  const shown: FeedContent[] = []
  const following = reader.content$.subscribe((content) => shown.push(content))
  const latest = () => shown.at(-1)?.entries ?? []
  // Entries arrive through the subscription, so each length is waited for before the next page is
  // requested.
  for (const size of sizes) {
    await eventually(() => expect(latest()).toHaveLength(size))
    await reader.loadMore()
  }
  // At the end loadMore returns null and starts no query: 40 entries make 1 + 2 calls in all.
  expect([reader.loadMore(), range.mock.calls.length]).toEqual([null, 1 + pages])
  expect(shown[0]).toEqual({ entries: [], isAwaited: true })
  expect(latest().map(({ date }) => date)).toEqual([...Array(count).keys()].reverse())

  // A later entry must appear at the top without dropping the pages already loaded.
  add(count)
  await eventually(() => expect(latest()[0]?.date).toBe(count))
  expect(latest()).toHaveLength(count + 1)
  following.unsubscribe()
})

// The entry builder waits for a promise that the test resolves, which holds back the database's
// entries. Until then the kept ones are shown, newest first and still marked as awaited.
// Afterwards they are replaced, not merged, and the new list is written back to the device.
it('shows what the device has kept of a feed until the database answers', async () => {
  const kept = [1, 2].map((date) => ({ ...write({ id: `old${date}`, date }), icon: '' }))
  const keeping = { read: async () => kept, write: vi.fn() }
  const path = `projects-meta/${project.id}/links/kept`
  const feed = app.get('FirebaseUtil').firebaseRef(path)
  // Takes the promise's resolve function, so that the test decides when building may finish.
  let answer = () => {}
  const answered = new Promise<void>((resolve) => {
    answer = resolve
  })
  const buildEntry = (entry: FeedEntry) => answered.then(() => ({ ...entry, icon: '' }))
  app.server.write({ [`${path}/new`]: write({ date: 3 }) })
  const reader = new FeedReader(feed, buildEntry, keeping)
  const shown: FeedContent[] = []
  const following = reader.content$.subscribe((content) => shown.push(content))
  await eventually(() =>
    expect(shown.at(-1)).toEqual({ entries: kept.toReversed(), isAwaited: true }),
  )
  answer()
  await eventually(() => expect(shown.at(-1)?.entries.map(({ id }) => id)).toEqual(['new']))
  expect(keeping.write).toHaveBeenCalledWith(shown.at(-1)?.entries)
  following.unsubscribe()
})
