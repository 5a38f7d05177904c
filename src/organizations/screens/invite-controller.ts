/*
 * Runs the dialog that invites somebody or edits an open invitation. The constructor picks one of
 * two save paths, and both end in closeAfter, which hides the dialog on success and otherwise
 * reports the failure and leaves it open. A new request is validated and then compared with the
 * open invitations, so that an address already invited is renewed and resent instead of invited
 * twice.
 */
import type angular from 'angular'
import { DEFAULT_ROLES } from '~/auth/default-roles'
import { EDITING_GOES_ON, isFault } from '~/core-utilities/failures'
import { listFieldErrors } from '~/core-utilities/field-errors'
import { blockPromise } from '~/core-utilities/misc'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { InviteRequest } from '~/organizations/domain/invite-request'
import { buildLogger } from '~/organizations/logger'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { Invite, Organization, Person } from './members'
import { readOpenInvites, renewInvite, saveInvite } from './open-invites'
import { tellSending } from './tell-sending'

const logger = buildLogger('modals')

/** Invites somebody, or edits an invitation that nobody has answered yet. */
export class InvitesCreateController {
  /**
   * AngularJS injects by position, so this list must keep the order of the constructor's
   * parameters.
   */
  static readonly $inject = [
    '$scope',
    '$modal',
    '$popup',
    '$toast',
    '$translate',
    'OrganizationInviteDomain',
    'person',
    'invite',
    'organization',
  ]

  readonly editing: boolean
  readonly model: InviteRequest | Invite
  readonly roles = DEFAULT_ROLES.toLinksList()
  readonly save: () => PromiseLike<unknown> | undefined

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    private readonly $translate: Services['$translate'],
    private readonly OrganizationInviteDomain: Services['OrganizationInviteDomain'],
    /** A contact to invite; without one, somebody new. */
    person: Person | null,
    /** One to edit; without it a new one is sent. */
    invite: Invite | null,
    private readonly organization: Organization,
  ) {
    this.editing = invite !== null
    if (invite) {
      // The form edits the record itself, so whatever has not been saved must be undone when the
      // scope goes.
      const saving = revertOnLeave($scope, invite)
      this.model = invite
      this.save = blockPromise(() => this.closeAfter(saving(saveInvite(invite))))
    } else {
      const request = OrganizationInviteDomain.createInvite(person)
      request.organization = organization.$id
      this.model = request
      // They load while the address is typed.
      void readOpenInvites(organization)
      this.save = blockPromise(() => this.closeAfter(this.send(request)))
    }
  }

  cancel = () => this.$modal.cancel()

  labelOf(roleId: string) {
    return this.$translate.text(`organizations.roles.${roleId}.label`)
  }

  /**
   * Throws in place of returning when nothing was sent, because closeAfter would otherwise hide
   * the dialog.
   */
  private async send(request: InviteRequest) {
    const { OrganizationInviteDomain, organization, $toast } = this
    if (!OrganizationInviteDomain.validateInvite(request)) {
      console.warn('Failed to validate invite', request.$errors)
      throw request.$errors
    }
    const open = (await readOpenInvites(organization)).get(request.inviteeEmail.toLowerCase())
    if (!open) await OrganizationInviteDomain.send(request)
    else if (await this.mayResend(open)) {
      const { inviteeName, inviteeRole } = request
      // An empty name is left out, so the one already on the invitation stays. The renewal is
      // awaited before the resend; if it fails, no letter goes out.
      await renewInvite(open, { inviteeRole, ...(inviteeName && { inviteeName }) })
      await open.resend()
    } else throw EDITING_GOES_ON
    tellSending($toast, request)
  }

  private mayResend(invite: Invite) {
    const { $popup, $translate } = this
    return $popup.confirm({
      title: $translate.text('invites.manage.resend.label'),
      template: $translate.instant('invites.create.open.message', { email: invite.inviteeEmail }),
    })
  }

  private async closeAfter(saving: PromiseLike<unknown>) {
    try {
      await saving
    } catch (err) {
      // Field errors come from what was typed, so they are shown to the user but kept out of the
      // log.
      const isMistyped = listFieldErrors(err).length > 0
      if (isFault(err) && !isMistyped) logger.error({ err }, 'An invitation could not be saved')
      // Throws the error on after telling the user, so the hide below is not reached and the
      // caller's promise rejects.
      tellSaveFailure(this.$toast)(err)
    }
    this.$modal.hide()
  }
}
