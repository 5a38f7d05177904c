/*
 * Declares the invitation record that its recipient can answer. Both answers go through one
 * helper, which sends the invitation's $id and the new status as a command. The record's own
 * status is not touched here, so it still reads as before until the change arrives from elsewhere.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { INVITE_STATUS } from '~/organizations/invite-status'
import { USER_INVITE_COLLECTION } from '~/organizations/names'

/**
 * Four of the shared statuses; the delivery states, such as email_sent, are not in the list that
 * the status field accepts.
 */
const { REJECTED, CANCELLED, PENDING, ACCEPTED } = INVITE_STATUS

/** What the server says once an invitation has been answered. */
export interface InviteReply {
  statusCode?: number
  organizationId?: string
}

/** An invitation as the invited member sees it. */
export const UserInviteDomainProvider = domainClass(
  {
    className: 'UserInviteDomain',
    collection: USER_INVITE_COLLECTION,
    mixins: ['OrgMixin'],
    fields: {
      user: { type: 'DomainLink', domainClass: 'UserDomain' },
      organization: { type: 'DomainLink', domainClass: 'OrganizationDomain' },
      inviter: { type: 'DomainLink', domainClass: 'PersonDomain' },
      status: { type: 'string', inList: [REJECTED, CANCELLED, PENDING, ACCEPTED] },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['FirebaseQueueService'],
  (Base, { FirebaseQueueService }) => {
    // Lives in the closure rather than on the class, so callers can send no status but the two
    // below.
    const respond = (inviteId: string, status: string) =>
      sendCommand<InviteReply | null>(FirebaseQueueService, {
        method: 'organizations/invites/response',
        inviteId,
        status,
      })

    return class UserInviteDomain extends Base {
      accept() {
        return respond(this.$id, ACCEPTED)
      }

      reject() {
        return respond(this.$id, REJECTED)
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    UserInviteDomain: ServiceOf<typeof UserInviteDomainProvider>
  }
}
