/*
 * Defines the records of `activity-feed-types`: a name, and the feed entries linked to it by
 * `type`.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'

/** A kind of event. */
export const ActivityFeedTypeDomainProvider = domainClass(
  {
    className: 'ActivityFeedTypeDomain',
    collection: 'activity-feed-types',
    fields: {
      name: { type: 'string' },
      feeds: { type: 'DomainCollection', domainClass: 'ActivityFeedDomain', link: 'type' },
    },
  },
  [],
  (Base) =>
    class ActivityFeedTypeDomain extends Base {
      /**
       * `describe` in `entry-parameters.ts` falls back on `String(found)`, which gives this name.
       */
      override toString() {
        return this.name
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    ActivityFeedTypeDomain: ServiceOf<typeof ActivityFeedTypeDomainProvider>
  }
}
