import type angular from 'angular'
import { getId } from '~/core-utilities/links'
import { domainClass, json, type ServiceOf } from '~/domain/entities'
import { buildLogger } from '~/priorities/logger'
import { USER_PRIORITIES_COLLECTION } from '~/priorities/names'
import type { PinMetadata } from '~/priorities/pin-record'
import { getNextPriority, getToggledPriority, USER_PRIORITY } from '~/priorities/user-priority'

const logger = buildLogger('domain')

/** Ties a record to a member who wants it on their home. Only the server writes it. */
export const UserPinDomainProvider = domainClass(
  {
    className: 'UserPinDomain',
    collection: USER_PRIORITIES_COLLECTION,
    fields: {
      user: { type: 'DomainLink', domainClass: 'UserDomain' },
      priority: { type: 'number', defaultValue: USER_PRIORITY.PINNED },
      serverPriority: { type: 'number', nullable: true, defaultValue: USER_PRIORITY.NONE },
      target: { type: 'Domain' },
      metadata: json<PinMetadata>({ nullable: true }),
      uid: { type: 'string', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['$q', 'AuthService', 'DomainUtils', 'FirebaseConnectionService', 'restUtils'],
  (Base, { $q, AuthService, DomainUtils, FirebaseConnectionService, restUtils }) => {
    const readKey = (value: unknown) => {
      const id = typeof value === 'string' ? value : getId(value)
      if (!id) logger.warn('UserPinDomain._getId: passed invalid entity')
      return id
    }
    /** What follows the promise runs within a digest. */
    const inDigest = <Value>(work: () => Promise<Value>) =>
      $q.resolve(work()) as angular.IPromise<Value>

    return class UserPinDomain extends Base {
      static create(body: { targetId: string; targetCollection: string; priority: number }) {
        const create = restUtils.create<UserPinDomain, undefined>(UserPinDomain, {
          getBody: () => JSON.stringify(body),
        })
        return create(undefined as never, undefined)
      }

      /** A member has one pin of a record at most. */
      static constructId(user: unknown, target: unknown) {
        return `${readKey(user)}${readKey(target)}`
      }

      /**
       * The member's pin of a record; null when there is none. The device may hold one that was
       * removed on the home, so the database is asked wherever it can be reached.
       */
      static getPin(targetId: string) {
        return inDigest(async () => {
          const id = UserPinDomain.constructId(await AuthService.getUserIdOnAuth(), targetId)
          if (FirebaseConnectionService.online) UserPinDomain.$$records.forget(id)
          return UserPinDomain.$get(id)
        })
      }

      static pin(target: unknown) {
        const link = DomainUtils.getAsLink(target)
        if (!link) return $q.resolve(null)
        const { id: targetId, collection: targetCollection } = link
        return UserPinDomain.create({ targetId, targetCollection, priority: USER_PRIORITY.PINNED })
      }

      /** Resolves with whether the record is pinned now. */
      static togglePin(target: object) {
        return inDigest(async () => {
          const pin = await UserPinDomain.getPin(String(getId(target)))
          if (pin) return pin.togglePin()
          await UserPinDomain.pin(target)
          return true
        })
      }

      isPinned() {
        return (this.priority ?? USER_PRIORITY.NONE) > USER_PRIORITY.NONE
      }

      togglePin() {
        const isToBePinned = getToggledPriority(this.priority) === USER_PRIORITY.PINNED
        const change = isToBePinned ? this.pin() : this.unpin()
        return change.then(() => isToBePinned)
      }

      pin() {
        return this.change(USER_PRIORITY.PINNED)
      }

      unpin() {
        const next = getNextPriority(USER_PRIORITY.AUTO_PINNED, this.serverPriority)
        return next === USER_PRIORITY.NONE ? this.delete() : this.change(next)
      }

      update() {
        return restUtils.update(UserPinDomain)(this)
      }

      delete(): angular.IPromise<unknown> {
        return restUtils.deleteProto(UserPinDomain).call(this)
      }

      /** What the server refuses must not stay behind: the next press would only take it back. */
      private change(priority: number) {
        this.priority = priority
        return this.update().catch((error) => {
          this.$revert('priority')
          throw error
        })
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    UserPinDomain: ServiceOf<typeof UserPinDomainProvider>
  }
}
