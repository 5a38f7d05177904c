import { type LookUp, readParameters } from '~/activity-feed/entry-parameters'
import { type FeedEntry, type FeedOwner, getFeedTarget } from '~/activity-feed/feed-entry'
import { apiUrl } from '~/core-utilities/rest-access'
import { domainClass, json, type ServiceOf } from '~/domain/entities'

const COLLECTION = 'activity-feed'

/** Something that has happened to a record. The server writes it; members only read it. */
export const ActivityFeedDomainProvider = domainClass(
  {
    className: 'ActivityFeedDomain',
    collection: COLLECTION,
    fields: {
      type: { type: 'string' },
      msg: { type: 'string' },
      data: json<Record<string, unknown>>({ nullable: true }),
      feedable: { type: 'DomainLink', nullable: true },
      // True stands for the record that it happened to.
      feedTarget: json({ nullable: true }),
      uri: { type: 'string', nullable: true },
      metadata: json({ nullable: true }),
      date: { type: 'Date' },
    },
  },
  ['$translate', 'fetchUtils'],
  (Base, { $translate, fetchUtils }) => {
    /** What was asked for already: each entry once for the names that it has. */
    const refreshed = new Set<string>()

    const refresh = (entry: FeedEntry, { id, collection }: FeedOwner) => {
      const key = JSON.stringify([id, entry.id, entry.data, entry.feedable, entry.feedTarget])
      if (refreshed.has(key)) return
      refreshed.add(key)
      const path = `${collection}-meta/${id}/links/feed`
      fetchUtils
        .requestWithAuth(apiUrl(COLLECTION, 'refresh', entry.id), {
          method: 'POST',
          body: JSON.stringify({ path }),
        })
        // The names of today are on the screen already.
        .catch(() => {})
    }

    return class ActivityFeedDomain extends Base {
      static readonly getFeedTarget = getFeedTarget

      /** What the entry's text is filled with. The server hears of names that have changed. */
      static async processEntryData(entry: FeedEntry, lookUp: LookUp, owner: FeedOwner) {
        const translate = (key: string) => $translate.text(key)
        const { values, isStale } = await readParameters(entry, { translate, lookUp })
        if (isStale) refresh(entry, owner)
        return values
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    ActivityFeedDomain: ServiceOf<typeof ActivityFeedDomainProvider>
  }
}
