/*
 * Checks how the status, end and user id are read from a token, and what comes of claims that are
 * missing and of strings that are no token.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { EXPIRED, EXPIRING, getExpires, getTokenStatus, getTokenUserId, MIN, VALID } from './tokens'

const token = (claims: object) => `e30.${btoa(JSON.stringify(claims)).replace(/=+$/, '')}.`

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000_000 })
})
afterEach(() => {
  vi.useRealTimers()
})

describe('a token', () => {
  // The table below holds functions because it is built before beforeEach sets the fake clock; a
  // token made there would count from the real time.
  const endingIn = (left: number) => token({ exp: (Date.now() + left) / 1000 })
  it.each([
    ['30 min and 1 ms left', () => endingIn(30 * MIN + 1), VALID],
    ['30 min left', () => endingIn(30 * MIN), EXPIRING],
    ['1 ms left', () => endingIn(1), EXPIRING],
    ['no time left', () => endingIn(0), EXPIRED],
    ['no end', () => token({}), EXPIRED],
    ['an end that is no number', () => token({ exp: 'soon' }), EXPIRED],
    ['no text', () => '', null],
    ['a text that is none', () => 'abc', null],
  ])('with %s', (_name, build, status) => {
    expect(getTokenStatus(build())).toBe(status)
  })

  it('tells its end in ms, and whom it signs in', () => {
    expect(getExpires(token({ exp: 5 }))).toBe(5000)
    // A missing exp becomes NaN, which falls through to false; getTokenStatus then counts 0 ms
    // left, hence EXPIRED.
    expect(getExpires(token({}))).toBe(false)
    expect(getTokenUserId(token({ d: { uid: 'u1' } }))).toBe('u1')
    expect(getTokenUserId(token({}))).toBeNull()
    expect(() => getTokenUserId('abc')).toThrow()
  })
})
