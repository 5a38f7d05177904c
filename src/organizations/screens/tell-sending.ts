import type { InviteRequest } from '~/organizations/domain/invite-request'
import type { Services } from '~/platform/services'
import type { Invite } from './members'

/** Says whom an invitation goes to. */
export const tellSending = ($toast: Services['$toast'], invite: Invite | InviteRequest) =>
  void $toast.showI18nMessage({
    messageId: 'invites.create.success.message',
    messageParams: { recipient: String(invite) },
    type: 'info',
  })
