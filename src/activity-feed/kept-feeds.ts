import { createRecentStore } from '~/core-utilities/storage'
import type { FeedOwner, ShownEntry } from './feed-entry'
import { buildLogger } from './logger'

const logger = buildLogger('entries')

const storage = createRecentStore({
  storeName: 'redux-storage-feeds',
  description: 'Cache activity feeds',
  cacheSize: 100,
})

/** The newest entries of a feed as the device last saw them: they show at once, also without a network. */
export function keepFeed({ id, collection }: FeedOwner, type: string) {
  const key = `${collection}/${id}/${type}`
  return {
    read: () => storage.getItem<ShownEntry[]>(key).catch(() => null),
    write: (entries: readonly ShownEntry[]) =>
      storage
        .setItem(key, entries)
        .catch((err) => logger.warn({ err }, 'A feed could not be kept on the device')),
  }
}

export type KeptFeed = ReturnType<typeof keepFeed>
