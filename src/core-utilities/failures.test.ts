/*
 * Checks how failures are judged, worded and retried. The judgement depends on the API token,
 * which is shared by the whole module: tests that need a certain token provide it first, and each
 * test ends with none.
 */
import { afterEach, expect, it } from 'vitest'
import {
  EDITING_GOES_ON,
  type Failure,
  GONE,
  getFailureMessage,
  getRetryDelay,
  isFault,
  isFinal,
  isRefusal,
  judgeFailure,
  NoAnswer,
} from './failures'
import { provideApiToken } from './rest-access'

/**
 * Only the middle part carries data, with `exp` in seconds: one token ends a minute after loading,
 * the other ended a second before.
 */
const token = `x.${btoa(JSON.stringify({ exp: Date.now() / 1000 + 60 }))}.x`
const expired = `x.${btoa(JSON.stringify({ exp: Date.now() / 1000 - 1 }))}.x`

afterEach(() => provideApiToken(() => null))

const OFFLINE = 'default.error.offline.message'
const TROUBLE = 'failure.server.message'
const UNEXPECTED = 'server.default.error.message'

// Rows cover both `status` and `statusCode`. A 503 has no message of its own and takes that of
// passing failures; a 501 is refused, has neither, and ends at the default.
it.each<[unknown, Failure, string]>([
  [{ status: 0 }, 'passing', OFFLINE],
  [new TypeError('Failed to fetch'), 'passing', OFFLINE],
  [new NoAnswer('timed out after 120 seconds'), 'passing', OFFLINE],
  [{ code: OFFLINE }, 'passing', OFFLINE],
  [{ status: 408 }, 'passing', TROUBLE],
  [{ statusCode: 425 }, 'passing', TROUBLE],
  [{ statusCode: 429 }, 'passing', TROUBLE],
  [{ statusCode: 500, code: UNEXPECTED }, 'passing', UNEXPECTED],
  [{ status: 503 }, 'passing', TROUBLE],
  [{ status: 501 }, 'refused', UNEXPECTED],
  [{ status: 401, response: { code: UNEXPECTED } }, 'not allowed', 'failure.permission.message'],
  [{ statusCode: 403 }, 'not allowed', 'failure.permission.message'],
  [{ code: 'PERMISSION_DENIED' }, 'not allowed', 'failure.permission.message'],
  [{ status: 400 }, 'refused', 'default.save.validation.message'],
  [
    { status: 400, response: { code: 'default.blank.message' } },
    'refused',
    'default.blank.message',
  ],
  [{ statusCode: 404 }, 'refused', 'failure.gone.message'],
  [{ statusCode: 409 }, 'refused', 'failure.approved.message'],
  [{ statusCode: 423 }, 'refused', 'failure.locked.message'],
  [{ code: 'tasks.schedule.same.message' }, 'refused', 'tasks.schedule.same.message'],
  [new DOMException('full', 'QuotaExceededError'), 'refused', 'failure.device.full.message'],
  [{ code: 10 }, 'refused', 'failure.device.full.message'],
  [{ fileError: 'QUOTA_EXCEEDED_ERR' }, 'refused', 'failure.device.full.message'],
  [new Error('Nobody foresaw this'), 'unknown', UNEXPECTED],
  [null, 'unknown', UNEXPECTED],
])('%j is %s, and told as %s', (error, failure, message) => {
  // Without a valid token the 401 and the failures that have neither status nor known code would
  // be judged 'signed out'.
  provideApiToken(() => token)
  expect([judgeFailure(error), getFailureMessage(error)]).toEqual([failure, message])
  expect(isFinal(error)).toBe(['refused', 'not allowed'].includes(failure))
})

// The last row has a valid token: there the reason in the server's answer alone decides.
it.each([
  [expired, { statusCode: 401, code: 'failure.permission.message' }],
  [null, new Error('Cannot send request without auth token!')],
  [token, { status: 401, response: { code: 'failure.signed.out.message' } }],
])('without a valid token, as with %s, a member is signed out', (bad, error) => {
  provideApiToken(() => bad)
  expect([judgeFailure(error), isFinal(error)]).toEqual(['signed out', false])
  expect(getFailureMessage(error)).toBe('failure.signed.out.message')
  // The token matters only for a 401 or a missing status, so an outage stays 'passing' even now.
  expect(judgeFailure({ status: 503 })).toBe('passing')
})

// The caller's words come last: a bare error has no reason or status and takes them, while a 404
// has its own message.
it('lets a caller say it in other words only where nobody knows better', () => {
  provideApiToken(() => token)
  expect(getFailureMessage(new Error(), 'save.failed.message')).toBe('save.failed.message')
  expect(getFailureMessage({ status: 404 }, 'save.failed.message')).toBe('failure.gone.message')
})

// Each value is excused by another check: the identical object, the code, the missing network, the
// status. None of them looks at the token.
it.each([EDITING_GOES_ON, GONE, { code: OFFLINE }, { status: 403 }])(
  'counts %s as no fault',
  (error) => {
    expect([isFault(error), isFault(new Error('Broken'))]).toEqual([false, true])
  },
)

// Each failure adds 5000 ms up to the limit, reached at 60: 1000 failures would give 5,000,000 and
// are cut to 300,000.
it('waits longer after each failure, but never much longer than a pause', () => {
  expect([1, 2, 5, 1000].map(getRetryDelay)).toEqual([5000, 10_000, 25_000, 300_000])
})

// Any status from 400 up counts, even a 500 that is judged 'passing'. The text 'open' becomes NaN,
// which is never 400 or more.
it('knows the answers that are refusals', () => {
  const replies = [
    { statusCode: 400 },
    { status: 500 },
    { statusCode: 200 },
    { status: 'open' },
    null,
  ]
  expect(replies.map(isRefusal)).toEqual([true, true, false, false, false])
})
