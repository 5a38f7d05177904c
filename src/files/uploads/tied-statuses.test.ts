/*
 * Checks how a kept status is tied to the page that holds files for its work. A subject stands for
 * the queue, so a test changes the files by emitting a new list, and the tie is read back from the
 * store as the status's `page`.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it } from 'vitest'
import { PAGE } from '~/core-utilities/open-pages'
import type { Services } from '~/platform/services'
import { loadStoredState } from '~/state/persistence'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import { chooseStatus, type KeptStatus } from '~/tasks/store/kept-statuses'
import { openStatuses } from '~/tasks/test-statuses'
import { takeOverStatus, tieStatuses } from './tied-statuses'

const mast = { id: 'mast', collection: 'tasks', next: 'submitted', seen: 'in_progress' }
/**
 * Belongs to the status because its path has `mast` as a whole segment; the next one has `pier`
 * there and must not count.
 */
const photo = { path: 'org/project/mast/photos/place/file' }
const elsewhere = { path: 'org/project/pier/photos/place/file' }

async function start(files: object[] = []) {
  const files$ = new BehaviorSubject(files)
  const queue = {
    getAll: () => files$.value,
    getAll$: () => files$,
    whenTakenUp: async () => {},
  } as unknown as Services['PersistentUploaderService']
  const services = { PersistentUploaderService: queue, $$injected: Promise.resolve() }
  const store = openStatuses([tieStatuses], services)
  // Lets whatever waits for `$$injected` run before the test goes on.
  await services.$$injected
  return {
    ...store,
    files$,
    getTie: () => store.getAll().mast?.page,
    takeOver: () => takeOverStatus('mast', queue, store as never),
  }
}

// The status comes first here, and the tie follows once the photo is in the queue. When only the
// other work's file is left, the tie goes.
it('ties a status to the page as long as that has files for it, whichever comes first', async () => {
  const app = await start([elsewhere])
  app.dispatch(chooseStatus({ ...mast, isOffline: true }))
  expect(app.getTie()).toBeUndefined()
  app.files$.next([elsewhere, photo])
  expect(app.getTie()).toBe(PAGE)
  await app.takeOver()
  app.files$.next([elsewhere])
  expect(app.getTie()).toBeUndefined()
})

const lost = { code: 'files.uploads.lost.message' }

// The page `other` is not this one, so the moving status was left behind. With its photo in the
// queue it is tied to this page; without it, the takeover fails and the tie is removed.
it.each([
  ['goes on with its files if they have come back', [photo], undefined, PAGE],
  ['is left to its member without them', [elsewhere], lost, undefined],
])('a status that a closed page has left %s', async (_does, files, failure, tie) => {
  const app = await start(files)
  const left: KeptStatus = { ...mast, tried: [], state: 'moving', page: 'other' }
  app.dispatch(loadStoredState({ tasks: { [KEPT_STATUSES_NAME]: { mast: left } } }))
  // Turns a rejection into a value, so one check serves both cases: undefined stands for success.
  expect(await app.takeOver().catch((error) => error)).toEqual(failure)
  expect(app.getTie()).toBe(tie)
})

it('a status that is chosen anew goes without what the former page had', async () => {
  const app = await start()
  const refused: KeptStatus = { ...mast, tried: [], state: 'refused', page: 'other' }
  app.dispatch(loadStoredState({ tasks: { [KEPT_STATUSES_NAME]: { mast: refused } } }))
  // The choice still carries `page: 'other'` from the refused status. Though the queue is empty,
  // the takeover must not fail as it does for a status left moving.
  app.dispatch(chooseStatus({ ...refused, isOffline: false }))
  await app.takeOver()
  expect(app.getAll().mast?.state).toBe('moving')
})
