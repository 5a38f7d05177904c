/*
 * Checks how both forms of call token are read and whether the service keeps them.
 * `fake-indexeddb/auto` is imported first, so that IndexedDB is there before the service loads.
 */
import 'fake-indexeddb/auto'
import { expect, it } from 'vitest'
import { parseToken, tokenExpiresIn } from './session-token'
import { VideoSessionService } from './video-session-service'

const inSeconds = (seconds: number) => Math.floor(Date.now() / 1000) + seconds
const pairs = (text: string) => `T1==${btoa(text)}`
const jwt = (claims: object) => `${btoa('{}')}.${btoa(JSON.stringify(claims))}.x`

it('reads the pairs of an older token', () => {
  // `a=1=2` is cut after its first value, the later `a` wins, and `b` without a value stays as
  // undefined.
  expect(parseToken(pairs('a=1=2&b&a=3'))).toEqual({ a: '3', b: undefined })
  expect([undefined, 12_345, 'T1==', 'T1==%%'].map(parseToken)).toEqual(Array(4).fill(undefined))
  expect(tokenExpiresIn('T1==')).toBe(-1)
})

it.each([
  ['older', pairs(`a=1&expire_time=${inSeconds(60)}`), true],
  ['older, without an end', pairs('a=1'), true],
  ['older, over', pairs(`expire_time=${inSeconds(-1)}`), false],
  ['newer', jwt({ exp: inSeconds(60) }), true],
  ['newer, over', jwt({ exp: inSeconds(-1) }), false],
  ['unreadable', 'no token at all', false],
  ['missing', undefined, false],
])('keeps a token for as long as it is good: %s', async (name, token, isKept) => {
  // The name of the case is the key, so no case finds another's token.
  const service = new VideoSessionService()
  expect(await service.setToken(name, token)).toBe(isKept)
  expect(await service.getToken(name)).toBe(isKept ? token : null)
})
