/*
 * Tests the indexed stores against a fake IndexedDB, from plain stores through bounded ones to
 * entries that carry a version. The tests share one database, and nothing empties it between them,
 * so each uses store names of its own. Several open a second store under the same name, either to
 * act as a restarted app or to see the raw entries and the index of uses behind the first.
 */
import 'fake-indexeddb/auto'
import { describe, expect, it, vi } from 'vitest'
import { asyncStorage, createIndexedStore } from '.'

const settingsOf = (storeName: string) => ({ name: 'test', storeName })
const lruSettingsOf = (storeName: string) => ({
  ...settingsOf(storeName),
  driver: 'lruStorage' as const,
  cacheSize: 3,
  lruIndex: `${storeName}-idx`,
})

describe('indexed stores', () => {
  it('open stores of different versions in one database, at different times', async () => {
    const first = createIndexedStore({ ...settingsOf('first'), version: 1 })
    await first.setItem('key', { nested: ['value'] })
    const second = createIndexedStore({ ...settingsOf('second'), version: 3 })
    await second.setItem('key', 'two')
    expect(await first.getItem('key')).toEqual({ nested: ['value'] })
    // Opened without a version, the store still gives its entry: the number is the owner's and
    // does not decide what a plain store can read.
    expect(await createIndexedStore(settingsOf('second')).getItem('key')).toBe('two')
  })

  it('drop the least recently used entries beyond their size', async () => {
    const store = createIndexedStore(lruSettingsOf('lru'))
    for (const key of ['a', 'b', 'c']) await store.setItem(key, key)
    // This read makes 'a' fresher than 'b' and 'c'. Adding 'd' makes four entries for a size of
    // three, so 'b' goes.
    expect(await store.getItem('a')).toBe('a')
    await store.setItem('d', 'd')
    expect((await store.keys()).sort()).toEqual(['a', 'c', 'd'])

    // The order of use lies in the index store, not in memory: a new instance still knows that 'c'
    // is now the stalest and drops it for 'e'.
    const afterRestart = createIndexedStore(lruSettingsOf('lru'))
    await afterRestart.setItem('e', 'e')
    expect((await store.keys()).sort()).toEqual(['a', 'd', 'e'])
  })

  it('count no entry that was removed while it was read', async () => {
    const store = createIndexedStore(lruSettingsOf('quick'))
    for (const key of ['a', 'b', 'c']) await store.setItem(key, key)
    // The removal waits until the read has noted its use. Otherwise the index would keep a fresh
    // note for 'c' without a value, count four entries once 'd' comes, and drop 'a'.
    await Promise.all([store.getItem('c'), store.removeItem('c')])
    await store.setItem('d', 'd')
    expect((await store.keys()).sort()).toEqual(['a', 'b', 'd'])
  })

  it('make room for what only the device has, and for nothing else', async () => {
    const pictures = createIndexedStore(lruSettingsOf('pictures'))
    const records = createIndexedStore(settingsOf('records'))
    for (const store of [pictures, records, asyncStorage]) await store.setItem('old', 'old')
    const full = new DOMException('No room', 'QuotaExceededError')
    const put = vi.spyOn(IDBObjectStore.prototype, 'put')
    // Only the next put throws, so a second attempt at the same write succeeds.
    const failOnce = () =>
      put.mockImplementationOnce(() => {
        throw full
      })
    failOnce()
    // A store of copies does not clear others to make room; it passes the error on and keeps what
    // it had.
    await expect(pictures.setItem('new', 'new')).rejects.toBe(full)
    expect(await pictures.keys()).toEqual(['old'])
    failOnce()
    // Here the write is tried again after all stores of copies were cleared, which is why
    // `pictures` and `records` end up empty while 'old' survives in `asyncStorage`.
    await asyncStorage.setItem('new', 'unsent')
    const left = [pictures, records, asyncStorage].map((store) => store.keys())
    expect(await Promise.all(left)).toEqual([[], [], ['new', 'old']])
    put.mockRestore()
  })

  it('forget the order of use together with the entries', async () => {
    const store = createIndexedStore(lruSettingsOf('cleared'))
    for (const key of ['a', 'b']) await store.setItem(key, key)
    await store.removeItem('a')
    // Opens the index as a plain store, since the LRU store does not show it.
    expect(await createIndexedStore(settingsOf('cleared-idx')).keys()).toEqual(['b'])
    await store.clear()
    expect(await createIndexedStore(settingsOf('cleared-idx')).keys()).toEqual([])
    expect(await store.getItem('b')).toBeNull()
  })
})

describe('versioned entries', () => {
  const dropAll = [2, 3].map((version) => ({ version, onUpdate: () => null }))
  // A bare value passes both steps: 'old' becomes { name: 'old' }, then { name: 'old', isNew:
  // false }. An entry of version 1 passes only the second.
  const rename = [
    { version: 1, onUpdate: (name: unknown) => ({ name }) },
    { version: 2, onUpdate: (value: unknown) => ({ ...(value as object), isNew: false }) },
  ]

  it.each([
    ['a bare value from before versions', 'old', rename, { name: 'old', isNew: false }],
    ['an older version', { version: 1, data: { name: 'x' } }, rename, { name: 'x', isNew: false }],
    ['the latest version', { version: 2, data: 'as it is' }, rename, 'as it is'],
    ['an older version that is dropped', { version: 1, data: 'x' }, dropAll, null],
    ['a bare value that is dropped', 'old', dropAll, null],
    ['no version, without migrations', { version: undefined, data: 'x' }, [], 'x'],
  ])('%s is read in its present form, each time', async (title, stored, migrations, expected) => {
    // The row's title names the store, so rows do not meet. This plain view puts in the raw entry
    // and later shows what was written back.
    const plain = createIndexedStore(settingsOf(title))
    await plain.setItem('key', stored)
    const store = createIndexedStore({ ...lruSettingsOf(title), migrations })
    expect(await store.getItem('key')).toEqual(expected)
    // The second read meets the entry already rewritten, and must not migrate it again.
    expect(await store.getItem('key')).toEqual(expected)
    expect(await plain.getItem('key')).toEqual(
      expected === null ? null : { version: migrations.at(-1)?.version, data: expected },
    )
    await store.clear()
    expect(await store.getItem('key')).toBeNull()
  })
})
