import { COMMENT_COLLECTION } from '~/comments/names'
import { domainClass, type ServiceOf } from '~/domain/entities'

/** One message of a conversation. */
export const CommentDomainProvider = domainClass(
  {
    className: 'CommentDomain',
    collection: COMMENT_COLLECTION,
    mixins: ['OrgIdMixin'],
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
  [],
  (Base) =>
    class CommentDomain extends Base {
      override toString() {
        return this.message
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    CommentDomain: ServiceOf<typeof CommentDomainProvider>
  }
}
