import angular from 'angular'
import { BehaviorSubject, firstValueFrom, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { type Metric, UserMetricsService } from './user-metrics-service'

type Metrics = Partial<Record<'latestConversation' | 'latestPriority', Metric>>

// The clock must be faked before open runs, because timers started earlier would be real and
// advancing the clock would not fire them.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const open = () => {
  // A plain Subject replays nothing, so a snapshot reaches only those already subscribed when it
  // is sent.
  const value$ = new Subject<{ val(): Metrics | null }>()
  const events: [string, boolean | undefined][] = []
  const playMessage = vi.fn(async () => {})
  const updateLatestConversation = vi.fn(async () => {})
  const online$ = new BehaviorSubject(true)
  const doubtConnection = vi.fn(async () => {})
  const service = new UserMetricsService({
    $rootScope: {
      // Keeps the event name and read flag only; a null metric is recorded as undefined.
      $emit: (name: string, metric: Metric | null) => events.push([name, metric?.isRead]),
      $on: () => () => {},
      // Runs the work at once, so events are recorded without an AngularJS digest.
      $applyAsync: (work: () => void) => work(),
    },
    UserDomain: { $getMetricsRef: () => ({ observe: () => value$ }), updateLatestConversation },
    audioNotificationService: { playMessage },
    FirebaseConnectionService: {
      online$,
      // Reads the same subject as online$, so the getter and the stream cannot disagree.
      get online() {
        return online$.value
      },
    },
    FirebaseUtil: { doubtConnection },
  } as never)
  const end = service.init({ id: 'ines' } as never)
  const tell = (metrics: Metrics | null) => {
    value$.next({ val: () => metrics })
    vi.advanceTimersByTime(5000)
    // Empties the array in place and returns its contents, so the next check sees only newer
    // events and the events reference from open stays valid.
    return events.splice(0)
  }
  return {
    service,
    end,
    tell,
    value$,
    online$,
    events,
    playMessage,
    updateLatestConversation,
    doubtConnection,
  }
}
const metric = (isRead: boolean): Metric => ({ id: 't1', date: 1, isRead })
const CHAT = 'User:NewConversationEvent'
const PRIORITY = 'User:NewPriorityEvent'

it('tells each change once, with one sound for what is new', () => {
  const { tell, playMessage } = open()
  const news = { latestConversation: metric(false), latestPriority: metric(false) }
  expect(tell(news)).toEqual([
    [CHAT, false],
    [PRIORITY, false],
  ])
  // A new outer object with the same metrics inside counts as no change.
  expect(tell({ ...news })).toEqual([])
  expect(tell({ ...news, latestConversation: metric(true) })).toEqual([[CHAT, true]])
  expect(tell(null)).toEqual([
    [CHAT, undefined],
    [PRIORITY, undefined],
  ])
  // Four snapshots and five events, yet one sound: two unread metrics arriving together share it,
  // and turning read or vanishing is silent.
  expect(playMessage).toHaveBeenCalledOnce()
})

it('marks as read only what is unread, and tells so', async () => {
  const { service, tell, events, updateLatestConversation } = open()
  await service.updateLatestConversation()
  tell({ latestConversation: metric(true) })
  await service.updateLatestConversation()
  expect(updateLatestConversation).not.toHaveBeenCalled()
  tell({ latestConversation: metric(false) })
  await service.updateLatestConversation()
  expect(updateLatestConversation).toHaveBeenCalledExactlyOnceWith('ines')
  // tell has already drained its own events, so this one comes from the marking itself, without a
  // new snapshot.
  expect(events).toEqual([[CHAT, true]])
})

it('marks as read what a page shows for a moment, while it shows it', async () => {
  const { service, tell, updateLatestConversation: update } = open()
  tell({ latestConversation: metric(false) })
  const scope = angular.injector(['ng']).get('$rootScope').$new()
  // The latest metric has id t1, so a page showing another id must not mark it, however long it
  // stays open.
  service.bindToView(scope, 'latestConversation', false, 'another')
  vi.advanceTimersByTime(5000)
  expect(update).not.toHaveBeenCalled()

  service.bindToView(scope, 'latestConversation', false, 't1')
  // Leaving after 700 ms cancels the pending mark; after entering again, 750 ms are enough.
  vi.advanceTimersByTime(700)
  scope.$emit(VIEW_EVENTS.LEAVE)
  vi.advanceTimersByTime(5000)
  expect(update).not.toHaveBeenCalled()
  scope.$emit(VIEW_EVENTS.ENTER)
  await vi.advanceTimersByTimeAsync(750)
  expect(update).toHaveBeenCalledOnce()

  scope.$destroy()
  scope.$emit(VIEW_EVENTS.ENTER)
  vi.advanceTimersByTime(5000)
  expect(update).toHaveBeenCalledOnce()
  expect(() => service.bindToView(scope, 'latest' as never)).toThrow('received "latest"')
})

it('marks nothing while the database is silent, and nothing else once it answers', async () => {
  const { service, tell, events, updateLatestConversation: update, doubtConnection } = open()
  const answer$ = new Subject<void>()
  // Holds the connection check open until answer$ emits, so the test can change the metric in
  // between.
  doubtConnection.mockReturnValue(firstValueFrom(answer$))
  tell({ latestConversation: metric(false) })
  const marking = service.updateLatestConversation()
  expect(events).toEqual([])
  // t2 replaces t1 during the wait. The marking began for t1, so it must end with null rather than
  // mark t2 unseen.
  tell({ latestConversation: { id: 't2', date: 2, isRead: false } })
  answer$.next()
  expect(await marking).toBeNull()
  expect(update).not.toHaveBeenCalled()
})

it('marks nothing that has not been told, such as what came while the database was away', async () => {
  const { service, tell, value$, online$, events, updateLatestConversation: update } = open()
  tell({ latestConversation: metric(false) })
  online$.next(false)
  service.markSeen('latestConversation').subscribe()
  vi.advanceTimersByTime(60_000)
  expect([update.mock.calls.length, events]).toEqual([0, []])
  const later = { id: 't2', date: 2, isRead: false }
  online$.next(true)
  // Sent directly instead of through tell, so the clock stands still and the event must be there
  // at once.
  value$.next({ val: () => ({ latestConversation: later }) })
  expect(events.splice(0)).toEqual([[CHAT, false]])
  value$.next({ val: () => ({ latestConversation: { ...later, date: 3 } }) })
  vi.advanceTimersByTime(4000)
  expect(update).not.toHaveBeenCalled()
  // The date 3 change is still unmarked after 4 s, and marked exactly once by 10 s.
  await vi.advanceTimersByTimeAsync(6000)
  expect(update).toHaveBeenCalledOnce()
})

it('leaves what comes behind a hidden page until its member looks there again', async () => {
  const { service, tell, updateLatestConversation: update } = open()
  const show = (isHidden: boolean) => {
    // Both getters are faked before the event goes out, since listeners read them when it fires.
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isHidden ? 'hidden' : 'visible')
    document.dispatchEvent(new Event('visibilitychange'))
    vi.advanceTimersByTime(5000)
  }
  const watching = service.markSeen('latestConversation').subscribe()
  show(true)
  tell({ latestConversation: metric(false) })
  expect(update).not.toHaveBeenCalled()
  show(false)
  // Advancing by zero lets pending promises settle without moving the clock.
  await vi.advanceTimersByTimeAsync(0)
  expect(update).toHaveBeenCalledOnce()
  watching.unsubscribe()
  // Gives the document its real visibility getters back, which the timer hooks do not do.
  vi.restoreAllMocks()
})
