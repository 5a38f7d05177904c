/*
 * Checks the small functions around the enums by mapping them over lists of inputs, with the
 * unknown, absent and null ones among them.
 */
import { describe, expect, it } from 'vitest'
import {
  getSyncStatus,
  isErrorViewMode,
  SortMethod,
  SyncStatus,
  viewModeFromErrorStatus,
} from './enums'

describe('sort methods', () => {
  it('are found by their exact name, and follow one another in a circle', () => {
    const { ASCENDING, DESCENDING, NONE } = SortMethod
    // `getNext` is handed over without its object, so it must work without `this`.
    expect([ASCENDING, DESCENDING, NONE].map(SortMethod.getNext)).toEqual([
      DESCENDING,
      NONE,
      ASCENDING,
    ])
    expect(['descending', NONE, 'Ascending', null].map((one) => SortMethod.valueOf(one))).toEqual([
      ...[DESCENDING, NONE, undefined, undefined],
    ])
    // Takes names as well as members. No sorting and an unknown name both give null.
    expect(['ascending', DESCENDING, 'none', 'other'].map(SortMethod.serverVal)).toEqual([
      ...['asc', 'desc', null, null],
    ])
  })
})

it('a change made during an attempt waits for the end of that attempt', () => {
  const { IN_PROGRESS, IN_PROGRESS_W_PENDING, PENDING, SUCCESS } = SyncStatus
  const next = (status: SyncStatus) => getSyncStatus({ status })
  expect([IN_PROGRESS, IN_PROGRESS_W_PENDING].map(next)).toEqual(
    Array(2).fill(IN_PROGRESS_W_PENDING),
  )
  // No earlier status, a waiting change and a finished attempt all lead to PENDING, as no attempt
  // is under way.
  expect([getSyncStatus(), next(PENDING), next(SUCCESS)]).toEqual(Array(3).fill(PENDING))
})

it('every failure shows as an error, and one without an answer as a lost network', () => {
  // Only the status 0 means a lost network; an undefined one is an ordinary error.
  expect([0, 404, 503, undefined].map(viewModeFromErrorStatus)).toEqual([
    ...['no_network', 'error', 'error', 'error'],
  ])
  expect([0, 404].map(viewModeFromErrorStatus).every(isErrorViewMode)).toBe(true)
})
