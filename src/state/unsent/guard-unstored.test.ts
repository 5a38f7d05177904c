/*
 * Drives the epic with failed and successful writes on fake timers, and reads its two effects: the
 * toast shown and whether `beforeunload` is held back. Work is added between the failures, since a
 * failure alone must neither tell nor ask.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { noteStored, noteUnstored } from '~/core-utilities/storage'
import { buildTestStore } from '~/state/epics/test-store'
import { guardUnstored } from './guard-unstored'

const askToGo = () => {
  const event = new Event('beforeunload', { cancelable: true })
  window.dispatchEvent(event)
  return event.defaultPrevented ? 'asks' : 'goes'
}

it('tells members once that a full device lacks their work, and asks before the page goes', async () => {
  vi.useFakeTimers()
  const work$ = new BehaviorSubject<object[]>([])
  const showI18nMessage = vi.fn()
  const services = { $toast: { showI18nMessage }, unsentWork: { work$, getAll: () => work$.value } }
  buildTestStore(() => ({}), [guardUnstored], services)
  const fail = async (name = 'QuotaExceededError') => {
    noteUnstored('state', new DOMException('', name), () => {})
    // Longer than the 2000 ms that the epic waits before it tells, so a toast that is due has been
    // shown by then.
    await vi.advanceTimersByTimeAsync(5000)
  }

  await fail()
  expect([showI18nMessage.mock.calls.length, askToGo()]).toEqual([0, 'goes'])
  work$.next([{ kind: 'time' }])
  await fail()
  work$.next([{ kind: 'time' }, { kind: 'message' }])
  await fail()
  const reasons = () => showI18nMessage.mock.calls.map(([{ messageId }]) => messageId)
  expect([reasons(), askToGo()]).toEqual([['failure.device.full.message'], 'asks'])

  // A successful write clears the reason, which also ends the question at reload although the work
  // is still unsent. The next failure is told anew.
  noteStored('state')
  expect(askToGo()).toBe('goes')
  await fail('UnknownError')
  expect(reasons().at(-1)).toBe('unsent.unstored.message')
  vi.useRealTimers()
})
