/*
 * Checks KnownDevice on an IndexedDB in memory, with the server's part played by functions that
 * write each request to a shared list. One instance serves all tests, so between them just the
 * list and the stored token are cleared. Answers can be failed or held back to make adding and
 * leaving overlap.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, it, vi } from 'vitest'
import { authCacheService } from '~/core-utilities/storage'
import { KnownDevice } from './known-device'

const KEY = 'device_push_token'

const commands: string[] = []
const device = new KnownDevice(async (userId, token) => {
  commands.push(`${userId} removes ${JSON.stringify(token)}`)
})
const add = (token: string, answer: Promise<unknown> = Promise.resolve()) =>
  device.add('u1', { token }, () => {
    // Noted when the request is sent, whatever its answer turns out to be.
    commands.push(`u1 adds ${token}`)
    return answer
  })

beforeEach(async () => {
  commands.length = 0
  await authCacheService.removeItem(KEY)
})

it('tells the server of a token once, and of a new one in its place', async () => {
  await add('a')
  await add('a')
  expect(commands).toEqual(['u1 adds a'])
  // The failed attempt has already recorded a removal of 'a' and an adding of 'b'. As 'a' is still
  // stored, the next attempt repeats both, which is why the list is read from index 3.
  await expect(add('b', Promise.reject(new Error('offline')))).rejects.toThrow('offline')
  expect(await authCacheService.getItem(KEY)).toEqual({ token: 'a' })
  await add('b')
  expect(commands.slice(3)).toEqual(['u1 removes {"token":"a"}', 'u1 adds b'])
  await device.forget('u1')
  await device.forget('u1')
  expect(commands.slice(5)).toEqual(['u1 removes {"token":"b"}'])
  expect(await authCacheService.getItem(KEY)).toBeNull()
})

it('leaves no device on the list that is added while its member leaves', async () => {
  let answer = () => {}
  const adding = add(
    'a',
    new Promise<void>((resolve) => {
      answer = resolve
    }),
  )
  await vi.waitFor(() => expect(commands).toHaveLength(1))
  const leaving = device.forget('u1')
  // The first removal goes out while the adding is unanswered; the second follows its answer.
  await vi.waitFor(() => expect(commands).toHaveLength(2))
  answer()
  await Promise.all([adding, leaving])
  expect(commands).toEqual(['u1 adds a', 'u1 removes {"token":"a"}', 'u1 removes {"token":"a"}'])
  expect(await authCacheService.getItem(KEY)).toBeNull()
})

it('removes again what is added slowly before a logout stops waiting', async () => {
  add('a', new Promise(() => {}))
  await vi.waitFor(() => expect(commands).toHaveLength(1))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  device.forget('u1')
  // Passes the 2000 ms after which forget stops waiting for an answer that never comes.
  await vi.advanceTimersByTimeAsync(2400)
  vi.useRealTimers()
  expect(commands.slice(1)).toEqual(['u1 removes {"token":"a"}', 'u1 removes {"token":"a"}'])
})
