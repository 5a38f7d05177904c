/*
 * Loads records in the form in which phones have stored them and checks that today's code still
 * understands them. The state goes through storage, the engine and the root reducer, and the
 * uploads through their own cache service. The unsent work sources of all features then run on the
 * result, and the selectors are checked field by field.
 */
import 'fake-indexeddb/auto'
import { of } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { getOutbox } from '~/comments/store/selectors'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { asyncStorage, memberKey } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import { ADD_FILE_TO_REQUIREMENT } from '~/files/uploads/pending-upload'
import { buildDevice } from '~/files/uploads/test-device'
import { FileDataCacheService } from '~/files/uploads/upload-store'
import { getAnswerDrafts } from '~/forms/store/selectors'
import { FAKE_ROOT, installFakePhone } from '~/platform/phone-bridge/fake-phone'
import { SyncStatus } from '~/state/enums'
import { buildStateEngine, loadStoredState } from '~/state/persistence'
import type { UnsentSource } from '~/state/unsent/unsent-work'
import { getKeptStatuses } from '~/tasks/store/selectors'
import { getActiveTimers } from '~/timers/store/selectors'
import { getUserTodoList } from '~/todo-messages/store/selectors'
import { gather } from './features'
import { rootReducer } from './root-reducer'
import stored from './stored-work.json'

// Vitest moves this call above the imports, so modules that ask during loading already see a phone
// build. Everything else in the module stays real.
vi.mock('~/core-utilities/build-target', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isPhoneBuild: () => true,
}))

async function readState() {
  // The same member is used for this key, as the engine's owner and as the signed-in user.
  const key = memberKey('ann', 'state')
  await asyncStorage.setItem(key, JSON.stringify(stored.state))
  // A change is stored beside the state under its own key. Both must be written before the engine
  // loads.
  await asyncStorage.setItem(`${key}/1`, JSON.stringify(stored.change))
  const paths = gather(({ storedPaths }) => storedPaths)
  // Uses the features' real paths, so a path that is dropped from a feature shows up here as lost
  // work.
  const engine = buildStateEngine(paths, async () => 'ann')
  return rootReducer(undefined, loadStoredState(await engine.load()))
}

async function readUploads() {
  const device = buildDevice()
  // Must be written before `init`, which reads the stored files.
  device.local.set(FileDataCacheService.FILES_KEY, JSON.stringify(stored.uploads))
  const store = new FileDataCacheService(device.startCache(), device.startCacheFactory())
  await store.init()
  return Object.values(store.getFileCache())
}

/**
 * Phones in the field hold such records when they get the next release. Whatever is changed, the records
 * beside this test stay as they are: where one can no longer be read, its form needs a migration. A new
 * kind or field is added to them, and below.
 */
it('reads unsent work as releases have stored it', async () => {
  provideSignedInUserId(() => 'ann')
  const phone = installFakePhone()
  // The two reads run one after the other, and the fake phone is removed only when both are done.
  const [state, uploads] = [await readState(), await readUploads()]
  phone.remove()

  // A source that asks for a service not named here receives undefined, so a new dependency needs
  // an entry.
  const services: Record<string, unknown> = {
    $window: window,
    $ngRedux: { state$: of(state) },
    PersistentUploaderService: { getAll$: () => of(uploads) },
  }
  // Passes the services in the order of `$inject`, as the injector would, but without one.
  const sources = gather(({ unsentWork }) => unsentWork).map(
    (build): UnsentSource => build(...(build.$inject.map((name) => services[name]) as never[])),
  )
  const unsent = sources.flatMap(({ work$ }) => currentOf(work$))
  // Sorted, so the order of the features does not matter.
  expect(unsent.map(({ kind, id, status }) => `${kind} ${id} ${status}`).sort()).toEqual([
    'edit tasks/crane/status refused',
    'form response refused',
    'message @@chatMessageQueue-1 waiting',
    'photo org/project/task/ground/slot/file waiting',
    'time @@activeTimersQueue-1 waiting',
  ])

  const [draft] = Object.values(getAnswerDrafts(state))
  expect([draft?.record.formResponse?.formVersion, draft?.answers, draft?.refusal]).toEqual([
    'first',
    { supplier: 'Hollin Steel' },
    'failure.locked.message',
  ])
  // What was sent says `Hollin` while the draft says `Hollin Steel`: the later answer must survive
  // beside the earlier one.
  expect([draft?.promised?.answers, draft?.sent]).toEqual([
    { supplier: 'Hollin' },
    [{ supplier: 'Hollin' }],
  ])

  // A refused change keeps the chosen status and the comment, along with the reason for the
  // refusal.
  const [kept] = Object.values(getKeptStatuses(state))
  expect([kept?.seen, kept?.next, kept?.comment, kept?.tried, kept?.refusal]).toEqual([
    'submitted',
    'rejected',
    'It leans',
    ['rejected'],
    'failure.approved.message',
  ])

  // The interval is 1798882800000 − 1798881000000 = 1800000 milliseconds, or half an hour.
  const [timer] = Object.values(getActiveTimers(state).list)
  expect([timer?.target.id, timer?.intervals, timer?.isStopped]).toEqual([
    'bracing',
    [{ start: 1798881000000, end: 1798882800000 }],
    true,
  ])

  // The chosen answer and its pending update are kept apart, and both must come back.
  const { list, updates } = getUserTodoList(state)
  expect([list.invitation?.selectedAction, updates]).toEqual([
    'accept',
    { invitation: { status: SyncStatus.PENDING } },
  ])

  const [message] = getOutbox(state).messages
  expect([message?.channel, message?.message, message?.callouts, message?.userId]).toEqual([
    'mast',
    'The crane is late',
    [],
    'ann',
  ])

  // `onSuccess` and its locals are stored as data, so the action name must stay the same across
  // releases.
  const [photo] = uploads
  expect([photo?.fileUri, photo?.onSuccess, photo?.onSuccessLocals, photo?.org]).toEqual([
    `${FAKE_ROOT}photos/1.jpg`,
    ADD_FILE_TO_REQUIREMENT,
    { id: 'ground', collection: 'file-requirements' },
    'org',
  ])
})
