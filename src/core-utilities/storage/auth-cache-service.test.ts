/*
 * Runs the cache over two in-memory maps, one in place of local storage and one in place of the
 * indexed store, either of which can be told to fail. Each test builds fresh maps, writes through
 * the cache, then looks into the maps or reads back. Together they settle which copy a read
 * prefers, which error comes out when both fail, and when an older local text has to go.
 */
import { describe, expect, it } from 'vitest'
import { AuthCacheService, type IndexedStore, type PageStorage } from '.'

const buildStores = () => {
  const local = new Map<string, string>()
  const indexed = new Map<string, unknown>()
  const failing = { local: false, indexed: false }
  // Looks at the flag on each call, so a test can switch a failure on between two steps. On the
  // local side only `setItem` asks it: reading and removing still work, as in a storage that is
  // merely full.
  const guard = (name: keyof typeof failing) => {
    if (failing[name]) throw new Error(`${name} failed`)
  }
  const pageStorage = {
    getItem: (key: string) => local.get(key) ?? null,
    setItem(key: string, text: string) {
      guard('local')
      local.set(key, text)
    },
    removeItem: (key: string) => void local.delete(key),
  } as PageStorage
  const indexedStore = {
    async getItem(key: string) {
      guard('indexed')
      return indexed.get(key) ?? null
    },
    async setItem(key: string, value: unknown) {
      guard('indexed')
      indexed.set(key, value)
    },
    async removeItem(key: string) {
      guard('indexed')
      indexed.delete(key)
    },
  } as unknown as IndexedStore
  return { local, indexed, failing, pageStorage, indexedStore }
}

describe('the auth cache', () => {
  it('keeps each value twice, and reads the local copy at once', async () => {
    const { local, indexed, pageStorage, indexedStore } = buildStores()
    const cache = new AuthCacheService(pageStorage, indexedStore)
    const writing = cache.setItem('token', 'abc')
    // Checked before `writing` is awaited, because `setItems` changes local storage ahead of its
    // first await. The quotes are there because local storage holds JSON text.
    expect(local.get('token')).toBe('"abc"')
    expect(await cache.getItem('token')).toBe('abc')
    await writing
    expect(indexed.get('token')).toBe('abc')
    await cache.removeItem('token')
    expect([local.size, indexed.size, await cache.getItem('token')]).toEqual([0, 0, null])
  })

  it('gives a damaged local text as it is, or its error when the other copy fails too', async () => {
    const { local, failing, pageStorage, indexedStore } = buildStores()
    const cache = new AuthCacheService(pageStorage, indexedStore)
    local.set('token', '{"cut off')
    expect(await cache.getItem('token')).toBe('{"cut off')
    failing.indexed = true
    // With no second copy to fall back on, the parse error is thrown rather than the indexed
    // store's own.
    await expect(cache.getItem('token')).rejects.toThrow(/JSON/)
  })

  it('fails only when both copies do', async () => {
    const { failing, pageStorage, indexedStore } = buildStores()
    const cache = new AuthCacheService(pageStorage, indexedStore)
    failing.indexed = true
    await cache.setItem('a', 1)
    expect(await cache.getItem('a')).toBe(1)
    // Nothing local exists for 'b', so the indexed store's failure is the answer; 'a' never got
    // that far.
    await expect(cache.getItem('b')).rejects.toThrow('indexed failed')
    failing.local = true
    await expect(cache.setItem('a', 2)).rejects.toThrow('local failed')
    await expect(new AuthCacheService(null, indexedStore).setItem('a', 2)).rejects.toThrow(
      'indexed failed',
    )
  })

  it('does not let an old local copy win when the new one finds no room there', async () => {
    const { failing, pageStorage, indexedStore } = buildStores()
    const cache = new AuthCacheService(pageStorage, indexedStore)
    await cache.setItem('uploads', 'old')
    failing.local = true
    // The failed write leaves '"old"' in place; once the indexed store has 'new', that unchanged
    // text is removed, and the read falls through.
    await cache.setItem('uploads', 'new')
    expect(await cache.getItem('uploads')).toBe('new')
  })

  it('tells what only local storage has, and leaves it there when an earlier value found no room', async () => {
    const { failing, pageStorage, indexedStore } = buildStores()
    const cache = new AuthCacheService(pageStorage, indexedStore)
    failing.local = true
    // Not awaited: it is still settling when 'new' reaches local storage. Its clean-up remembered
    // null for this key, finds '"new"' instead, and so removes nothing.
    const earlier = cache.setItem('uploads', 'old')
    Object.assign(failing, { local: false, indexed: true })
    expect(await cache.setItem('uploads', 'new')).toEqual(new Error('indexed failed'))
    expect(await earlier).toBeNull()
    failing.indexed = false
    expect(await cache.getItem('uploads')).toBe('new')
  })
})
