import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type Metric, UserMetricsService } from './user-metrics-service'

type Metrics = Partial<Record<'latestConversation' | 'latestPriority', Metric>>

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const open = () => {
  const value$ = new Subject<{ val(): Metrics | null }>()
  const events: [string, boolean | undefined][] = []
  const playMessage = vi.fn(async () => {})
  const updateLatestConversation = vi.fn(async () => {})
  const service = new UserMetricsService({
    $rootScope: {
      $emit: (name: string, metric: Metric | null) => events.push([name, metric?.isRead]),
      $applyAsync: (work: () => void) => work(),
    },
    UserDomain: { $getMetricsRef: () => ({ observe: () => value$ }), updateLatestConversation },
    audioNotificationService: { playMessage },
  } as never)
  const end = service.init({ id: 'ines' } as never)
  const tell = (metrics: Metrics | null) => {
    value$.next({ val: () => metrics })
    vi.advanceTimersByTime(5000)
    return events.splice(0)
  }
  return { service, end, tell, events, playMessage, updateLatestConversation }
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
  expect(tell({ ...news })).toEqual([])
  expect(tell({ ...news, latestConversation: metric(true) })).toEqual([[CHAT, true]])
  expect(tell(null)).toEqual([
    [CHAT, undefined],
    [PRIORITY, undefined],
  ])
  expect(playMessage).toHaveBeenCalledOnce()
})

it('marks as read only what is unread, and tells so at once', async () => {
  const { service, tell, events, updateLatestConversation } = open()
  await service.updateLatestConversation()
  tell({ latestConversation: metric(true) })
  await service.updateLatestConversation()
  expect(updateLatestConversation).not.toHaveBeenCalled()
  tell({ latestConversation: metric(false) })
  await service.updateLatestConversation()
  expect(updateLatestConversation).toHaveBeenCalledExactlyOnceWith('ines')
  expect(events).toEqual([[CHAT, true]])
})
