/*
 * Defines the entity class of comments: the fields of a record, a one-off read by id, and the
 * number of comments on some other record, read once or kept live on a scope. That number lies in
 * the metrics of the record commented on, and both ways to it share one path builder, so they
 * cannot drift apart.
 */
import type angular from 'angular'
import { COMMENT_COLLECTION } from '~/comments/names'
import { getCollection, getId } from '~/core-utilities/links'
import { type DomainInstance, domainClass, type ServiceOf } from '~/domain/entities'
import { LiveValue } from '~/domain/realtime'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

/** One message of a conversation. */
export const CommentDomainProvider = domainClass(
  {
    className: 'CommentDomain',
    collection: COMMENT_COLLECTION,
    mixins: ['OrgIdMixin'],
    autoBind: false,
    fields: {
      org: { type: 'string' },
      message: { type: 'string', minSize: 1, maxSize: 2048 },
      conversation: { type: 'DomainLink', domainClass: 'ConversationDomain', nullable: true },
      callouts: { type: 'JSON', nullable: true },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['FirebaseUtil'],
  (Base, { FirebaseUtil }) => {
    // A project with the id p1 gives projects-metrics, p1, commentCount. A value without $class is
    // refused with a thrown string, not an Error.
    const countPath = (record: DomainInstance) => {
      if (!record?.$class) throw 'required a commentable'
      return [`${getCollection(record)}-metrics`, getId(record) ?? '', 'commentCount']
    }

    return class CommentDomain extends Base {
      /** The comment as it is stored. */
      static get(id: string) {
        return FirebaseUtil.read([COMMENT_COLLECTION, id])
      }

      /** Keeps a property of the scope at the number of comments on a record. */
      static bindCountMetric(scope: angular.IScope, name: string, record: DomainInstance) {
        const count = new LiveValue(FirebaseUtil.firebaseRef(countPath(record)))
        // Ties the life of the live value to the scope; the caller has nothing to end.
        scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => count.$destroy())
        return count.$bindTo(scope, name)
      }

      /**
       * Being async, it turns the throw of countPath into a rejection, whereas bindCountMetric
       * throws at once.
       */
      static async getCountMetric(record: DomainInstance) {
        return FirebaseUtil.read<number>(countPath(record))
      }

      override toString() {
        return this.message
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    CommentDomain: ServiceOf<typeof CommentDomainProvider>
  }
}
