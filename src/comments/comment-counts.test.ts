/*
 * Checks how the comment counts get over failures, with fake services and a fake clock. Each test
 * lists what the successive readings come to, lets a minute pass and compares what a subscriber
 * was shown. The calls of the fakes then tell whether a chat was asked for and whether the read
 * mark was removed.
 */
import { NEVER, of, throwError } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chatServices } from './chat-services'
import { type CommentCounts, watchCommentCounts } from './comment-counts'

const REFUSED = { code: 'PERMISSION_DENIED' }
/**
 * It has to return a promise, as the code under test calls `catch` on the result.
 */
const removeCommentsRef = vi.fn(async () => {})
const getLinked = vi.fn<() => Promise<unknown>>()
const checkName = vi.fn(async () => {})
/** What each reading of the count of comments comes to. */
let readings: (number | object)[]

const read = () => {
  // Each subscription uses up one entry; once they run out, a reading stays silent.
  const next = readings.shift()
  if (next === undefined) return NEVER
  return typeof next === 'number' ? of({ val: () => next }) : throwError(() => next)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.clearAllMocks()
  getLinked.mockResolvedValue({})
  Object.assign(chatServices.dependencies, {
    ConversationDomain: { getCommentCountRef: () => ({ observe: read }), getLinked, checkName },
    UserDomain: {
      getCommentsRef: () => ({ observe: () => of({ val: () => 2 }) }),
      removeCommentsRef,
    },
  })
})
afterEach(() => vi.useRealTimers())

let lastId = 0
/**
 * Counts are shared by user and record, so a new id for each call keeps one case from getting the
 * stream of another.
 */
const watch = async (...given: typeof readings) => {
  readings = given
  const shown: (CommentCounts | 'lost')[] = []
  const watching = watchCommentCounts('ines', `t${++lastId}`, 'tasks').subscribe({
    next: (counts) => shown.push(counts),
    error: () => shown.push('lost'),
  })
  // Long enough for a retry, which first waits 15 seconds.
  await vi.advanceTimersByTimeAsync(60_000)
  watching.unsubscribe()
  return shown
}
const COUNTED = [{ comments: 5, read: 2 }]

it('counts again once a record without a chat has got one', async () => {
  expect(await watch(REFUSED, 5)).toEqual(COUNTED)
  expect([getLinked, checkName, removeCommentsRef].map(({ mock }) => mock.calls.length)).toEqual([
    1, 1, 0,
  ])
})

it.each([
  ['the database cannot be reached', [{ code: 'UNAVAILABLE' }, 5]],
  ['no chat could be made', [REFUSED, REFUSED, 5]],
])('forgets nothing that was read when %s', async (_failure, given) => {
  // The reset drops a rejection that an earlier row may have left unused.
  getLinked.mockReset().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({})
  expect(await watch(...given)).toEqual(COUNTED)
  expect(removeCommentsRef).not.toHaveBeenCalled()
})

it('gives up only when it is refused the chat that was made, or may not have it made', async () => {
  expect(await watch(REFUSED, REFUSED)).toEqual(['lost'])
  expect(removeCommentsRef).toHaveBeenCalledOnce()
  // Here the making of the chat is itself refused, so the 5 is never read.
  getLinked.mockReset().mockRejectedValueOnce(REFUSED)
  expect(await watch(REFUSED, 5)).toEqual(['lost'])
  expect(removeCommentsRef).toHaveBeenCalledTimes(2)
})
