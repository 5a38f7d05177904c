/*
 * Defines the invitation entity, whose sending, resending, cancelling and deleting go out as
 * queued commands. A caller makes a request with `createInvite`, fills it, checks it with
 * `validateInvite` and passes it to the static `send`; the instance methods then name the stored
 * invitation by its id.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { ALL_INVITE_STATUSES, INVITE_STATUS } from '~/organizations/invite-status'
import {
  ORGANIZATION_INVITE_CLASS_NAME,
  ORGANIZATION_INVITE_COLLECTION,
} from '~/organizations/names'
import {
  createInvite,
  flattenInvite,
  type InviteRequest,
  nameInvitee,
  validateInvite,
} from './invite-request'

/** An invitation by e-mail, as the inviting organization sees it. */
export const OrganizationInviteDomainProvider = domainClass(
  {
    className: ORGANIZATION_INVITE_CLASS_NAME,
    collection: ORGANIZATION_INVITE_COLLECTION,
    mixins: ['OrgMixin'],
    fields: {
      inviteeEmail: { type: 'email', size: [1, 128] },
      inviteeName: { type: 'string', size: [1, 64], nullable: true },
      inviteeRole: { type: 'DomainLink' },
      status: {
        type: 'string',
        inList: ALL_INVITE_STATUSES,
        defaultValue: INVITE_STATUS.PENDING,
      },
      organization: { type: 'DomainLink', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['FirebaseQueueService'],
  (Base, { FirebaseQueueService }) => {
    // `method` follows the spread, so a payload can't replace it; `resend` becomes
    // `organizations/invites/resend`.
    const send = (command: string, payload: object) =>
      sendCommand(FirebaseQueueService, {
        ...payload,
        method: `organizations/invites/${command}`,
      })

    return class OrganizationInviteDomain extends Base {
      static readonly createInvite = createInvite
      static readonly validateInvite = validateInvite

      /**
       * Does not validate by itself. `flattenInvite` splits the role link into id and collection,
       * and its spread leaves out the hidden `$errors`.
       */
      static send(request: InviteRequest) {
        return send('send', { data: JSON.stringify(flattenInvite(request)) })
      }

      resend() {
        return send('resend', { inviteId: this.$id })
      }

      cancel() {
        // This command is named after the resulting status, not after the method.
        return send('cancelled', { inviteId: this.$id })
      }

      /**
       * Overrides the inherited method, so code that deletes records in general also goes through
       * the queue here.
       */
      override $delete() {
        return send('delete', { inviteId: this.$id })
      }

      override toString() {
        return nameInvitee(this)
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    OrganizationInviteDomain: ServiceOf<typeof OrganizationInviteDomainProvider>
  }
}
