/*
 * Lets the signed-in user follow or leave a record's feed through the REST API, with one
 * subscription address for each record. The static functions take an id, so no instance has to be
 * loaded, and the instance methods pass their own `$id` to the same functions.
 */
import { apiUrl } from '~/core-utilities/rest-access'
import type { ServiceOf } from '~/domain/entities/entity-provider'
import { domainMixin } from '~/domain/entities/mixin'

/** An activity feed, and the users who follow it. */
export const FeedableMixinProvider = domainMixin(
  {
    feed: { type: 'DomainCollection', domainClass: 'ActivityFeedDomain', link: 'feedable' },
    subscribers: { type: 'DomainCollection', domainClass: 'UserDomain' },
  },
  ['fetchUtils'],
  (Base, { fetchUtils }) => {
    const send = (id: string, init: RequestInit) =>
      fetchUtils.requestWithAuth(apiUrl(Base.COLLECTION, id, 'subscription'), init)
    // Without options the request has no body.
    const subscribe = (id: string, options?: object) =>
      send(id, { method: 'PUT', body: options && JSON.stringify(options) })
    const unsubscribe = (id: string) => send(id, { method: 'DELETE' })

    return class extends Base {
      static readonly subscribe = subscribe
      static readonly unsubscribe = unsubscribe

      subscribe(options?: object) {
        // This is the function above, not the method, so it doesn't call itself.
        return subscribe(this.$id, options)
      }

      unsubscribe() {
        return unsubscribe(this.$id)
      }
    }
  },
)

declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    FeedableMixin: ServiceOf<typeof FeedableMixinProvider>
  }
}
