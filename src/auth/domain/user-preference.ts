/*
 * Defines the preferences record of a user, with the organization opened last and the notification
 * settings, which are kept as JSON text. Both static methods work directly on the database path of
 * lastOrganization, without loading a record first.
 */
import { domainClass, json, type ServiceOf } from '~/domain/entities'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'

export const USER_PREFERENCE_CLASS_NAME = 'UserPreferenceDomain'
export const USER_PREFERENCE_COLLECTION = 'user-preferences'

interface NotificationSettings {
  email?: { enabled?: boolean }
}

/** What a member has chosen for all their devices. The record has the user's id. */
export const UserPreferenceDomainProvider = domainClass(
  {
    className: USER_PREFERENCE_CLASS_NAME,
    collection: USER_PREFERENCE_COLLECTION,
    fields: {
      lastOrganization: {
        type: 'DomainLink',
        domainClass: 'OrganizationDomain',
        nullable: true,
      },
      notifications: json<NotificationSettings>({ nullable: true, stringify: true }),
    },
  },
  ['$q', 'FirebaseUtil'],
  (Base, { $q, FirebaseUtil }) =>
    class UserPreferenceDomain extends Base {
      /** Another device of the user opens with this organization; without an id with none. */
      static setLastOrgId(userId?: string | null, orgId?: string | null) {
        // Without a user id there is no path to write to, so nothing is stored and the promise
        // gives null.
        if (!userId) return $q.resolve(null)
        // For 'o1' this is { id: 'o1', collection: 'organizations' }. Writing null removes the
        // stored link.
        const link = orgId ? { id: orgId, collection: ORGANIZATION_COLLECTION } : null
        return FirebaseUtil.set([USER_PREFERENCE_COLLECTION, userId, 'lastOrganization'], link)
      }

      static getLastOrgId(userId?: string | null) {
        if (!userId) return $q.resolve(null)
        // Reads the id inside the link that setLastOrgId writes, so both must agree on its shape.
        const path = [USER_PREFERENCE_COLLECTION, userId, 'lastOrganization', 'id']
        return FirebaseUtil.read<string>(path)
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    UserPreferenceDomain: ServiceOf<typeof UserPreferenceDomainProvider>
  }
}
