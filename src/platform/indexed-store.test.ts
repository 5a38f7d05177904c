/*
 * Runs the store against an in-memory IndexedDB: once with an opening that never ends, once with
 * groups that are joined. Each test takes a database name of its own, since `indexed-store` keeps
 * its databases for as long as the module lives.
 */
import 'fake-indexeddb/auto'
import { afterEach, expect, it, vi } from 'vitest'
import { openIndexedStore } from './indexed-store'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('gives up on a database that never answers, and lets only the first callers wait', async () => {
  vi.useFakeTimers()
  vi.spyOn(indexedDB, 'open').mockReturnValue(new IDBOpenDBRequest())
  const store = openIndexedStore('stuck', 'notes')
  // The second call queues behind the first. Its turn comes when the name is already in `silent`,
  // so 5000 ms are enough for both.
  const first = Promise.allSettled([store.getItem('a'), store.setItem('b', 1)])
  await vi.advanceTimersByTimeAsync(5000)
  const failure = { status: 'rejected', reason: new Error('The database "stuck" does not answer') }
  expect(await first).toEqual([failure, failure])
  await expect(store.getItem('a')).rejects.toThrow('does not answer')
})

it('joins what a group still holds, and nothing where it has been removed', async () => {
  const store = openIndexedStore('joined', 'notes')
  await Promise.all([store.setItem('a', '1'), store.setItem('a/7', '2')])
  const join = (key: string) =>
    store.joinGroup<string>(key, (group) => group.map(([, value]) => value).join('+'))
  await Promise.all([join('a'), join('b')])
  expect(await store.entries()).toEqual([['a', '1+2']])
})
