import template from './invite.html?raw'
import { InvitesCreateController } from './invite-controller'

/**
 * Sends an invitation, or edits an open one, from any page: `$modal.show({ ...inviteDialog, locals })`.
 * The locals are the `organization`, and a contact as `person` or an `invite`, the others being null.
 */
export const inviteDialog = {
  template,
  controller: InvitesCreateController,
  controllerAs: 'invitesCreate',
}
