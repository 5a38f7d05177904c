import type angular from 'angular'
import { DEFAULT_ROLES } from '~/auth/default-roles'
import { blockPromise } from '~/core-utilities/misc'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { InviteRequest } from '~/organizations/domain/invite-request'
import { buildLogger } from '~/organizations/logger'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { Invite, Organization, Person } from './members'

const logger = buildLogger('modals')

/** Invites somebody, or edits an invitation that nobody has answered yet. */
export class InvitesCreateController {
  static readonly $inject = [
    '$scope',
    '$modal',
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
    private readonly $toast: Services['$toast'],
    private readonly $translate: Services['$translate'],
    private readonly OrganizationInviteDomain: Services['OrganizationInviteDomain'],
    /** A contact to invite; without one, somebody new. */
    person: Person | null,
    /** One to edit; without it a new one is sent. */
    invite: Invite | null,
    organization: Organization,
  ) {
    this.editing = invite !== null
    if (invite) {
      const saving = revertOnLeave($scope, invite)
      this.model = invite
      this.save = blockPromise(() => this.closeAfter(saving(invite.$save())))
    } else {
      const request = OrganizationInviteDomain.createInvite(person)
      request.organization = organization.$id
      this.model = request
      this.save = blockPromise(() => this.closeAfter(this.send(request)))
    }
  }

  cancel = () => this.$modal.cancel()

  labelOf(roleId: string) {
    return this.$translate.text(`organizations.roles.${roleId}.label`)
  }

  private async send(request: InviteRequest) {
    const { OrganizationInviteDomain, $toast } = this
    if (!OrganizationInviteDomain.validateInvite(request)) {
      console.warn('Failed to validate invite', request.$errors)
      throw request.$errors
    }
    await OrganizationInviteDomain.send(request)
    $toast.showI18nMessage({
      messageId: 'invites.create.success.message',
      messageParams: { recipient: String(request) },
      type: 'info',
    })
  }

  private async closeAfter(saving: PromiseLike<unknown>) {
    try {
      await saving
    } catch (err) {
      logger.error({ err }, 'An invitation could not be saved')
      tellSaveFailure(this.$toast)(err)
    }
    this.$modal.hide()
  }
}
