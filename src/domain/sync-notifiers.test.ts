/*
 * Runs the sync notifiers on fake timers against a fake database whose channels speak only when a
 * test makes them. Each subscription lands in one shared list; a test pushes values or errors into
 * its newest entry, moves the clock and compares the signals that came out. List, database and
 * signed-in user are set anew before each test.
 */
import { Observable, type Subscriber } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import {
  buildInstanceSyncNotifier,
  buildParentChannelSyncNotifier,
  buildPollingSyncNotifier,
  buildUserChannelSyncNotifier,
  injector,
  mergeSignals,
  type SyncNotifier,
} from './sync-notifiers'

const watched: { path: string; channel: Subscriber<unknown> }[] = []
const tell = (value: unknown) => watched.at(-1)?.channel.next(value)
const FirebaseUtil = {
  firebaseRef: (path: string) => ({
    // `void` drops the number that `push` returns, since rxjs takes a returned value as teardown.
    // Nothing is emitted here, so a test decides when the state at the start arrives.
    observe: () => new Observable((channel) => void watched.push({ path, channel })),
  }),
}

const follow = (notifier: SyncNotifier, onBegin?: () => void) => {
  const seen: unknown[] = []
  notifier('p1', null, null, onBegin).subscribe({
    next: (value) => seen.push(value),
    complete: () => seen.push('end'),
  })
  return seen
}

beforeEach(() => {
  vi.useFakeTimers()
  watched.length = 0
  injector({ get: () => FirebaseUtil } as never)
  provideSignedInUserId(() => 'u1')
})
afterEach(() => vi.useRealTimers())

it.each([
  [buildParentChannelSyncNotifier('projects', 'assets'), 'projects-meta/p1/channels/assets'],
  [buildInstanceSyncNotifier('tasks'), 'tasks-meta/p1/channels/data'],
  [buildUserChannelSyncNotifier('priorities'), 'users-meta/u1/channels/priorities'],
])('watches its own channel', (notifier, path) => {
  follow(notifier)
  expect(watched[0]?.path).toBe(path)
})

it('signals each change 2500 ms later, but not the state at the start', () => {
  const seen = follow(buildInstanceSyncNotifier('tasks'))
  tell(0)
  vi.advanceTimersByTime(1000)
  // Changes at 1000, 2000 and 3000 ms are due at 3500, 4500 and 5500. The loop ends at 4000, when
  // one signal is out; a debounce would have given none.
  for (let change = 1; change <= 3; change += 1) {
    tell(change)
    vi.advanceTimersByTime(1000)
  }
  expect(seen).toEqual([null])
  vi.advanceTimersByTime(2000)
  expect(seen).toEqual([null, null, null])
})

it('signals a change once that several channels tell of', () => {
  const seen: unknown[] = []
  const notifiers = ['project-tasks', 'project-milestones'].map((channel) =>
    buildParentChannelSyncNotifier('projects', channel),
  )
  mergeSignals(...notifiers.map((notifier) => notifier('p1'))).subscribe((it) => seen.push(it))
  for (const change of [0, 1, 2]) {
    // The channels tell 20 ms apart, within the 200 ms that count as one change. Round 0 is the
    // state at the start, so the number of signals equals the round.
    for (const { channel } of watched) {
      channel.next(change)
      vi.advanceTimersByTime(20)
    }
    vi.advanceTimersByTime(3000)
    expect(seen).toHaveLength(change)
  }
})

it('tells when it has begun, whether the state at the start comes at once or late', () => {
  const onBegin = vi.fn()
  const seen = follow(buildInstanceSyncNotifier('tasks'), onBegin)
  vi.advanceTimersByTime(60_000)
  expect(onBegin).not.toHaveBeenCalled()
  tell('the state by now')
  expect(onBegin).toHaveBeenCalledTimes(1)
  tell('changed')
  vi.advanceTimersByTime(2500)
  expect(seen).toEqual([null])
  expect(onBegin).toHaveBeenCalledTimes(1)
})

it('watches again after each error, later each time, and ends with one last signal', () => {
  const onBegin = vi.fn()
  const seen = follow(buildInstanceSyncNotifier('tasks'), onBegin)
  for (let failures = 1; failures <= 20; failures += 1) {
    onBegin.mockClear()
    watched.at(-1)?.channel.error(new Error('refused'))
    // Who may not watch a record may have lost it.
    expect(onBegin).toHaveBeenCalledTimes(1)
    // The wait grows by 5 s with each failure: the third takes 15 s.
    vi.advanceTimersByTime(failures * 5000 - 1)
    expect(watched).toHaveLength(failures)
    vi.advanceTimersByTime(1)
    // Changes may have been missed meanwhile.
    tell('the state by now')
    // Once for the refusal, once for the first value of the new subscription, which gives no
    // signal.
    expect(onBegin).toHaveBeenCalledTimes(2)
  }
  expect(seen).toEqual([])
  // The twenty-first failure ends the stream without any wait.
  watched.at(-1)?.channel.error(new Error('refused'))
  expect(seen).toEqual([null, 'end'])
})

it('waits for a member to sign in rather than watch nobody', () => {
  provideSignedInUserId(() => null)
  follow(buildUserChannelSyncNotifier('priorities'))
  expect(watched).toEqual([])
  // Each attempt works out the path anew, so the retry finds the new member.
  provideSignedInUserId(() => 'u2')
  vi.advanceTimersByTime(5000)
  expect(watched[0]?.path).toBe('users-meta/u2/channels/priorities')
})

it('follows each change with a series of signals', () => {
  const options = { pollInterval: 1000, pollCount: 2 }
  const seen = follow(buildPollingSyncNotifier('projects', 'export', options))
  tell('first')
  tell('changed')
  vi.advanceTimersByTime(10_000)
  expect(seen).toHaveLength(3)
})
