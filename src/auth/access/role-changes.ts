import { NoteState } from '~/app/notifications/note'
import type { MessageKey } from '~/i18n/en'
import { injectable, type Services } from '~/platform/services'
import type { MessageParams } from '~/platform/translation'

/** What all screens have in common on which members get other roles. */
class RoleChanges {
  constructor(
    private readonly $popup: Services['$popup'],
    private readonly $translate: Services['$translate'],
    private readonly notes: Services['NotificationService'],
  ) {}

  labelOf(roleId: string) {
    return this.$translate.text(`organizations.roles.${roleId}.label`)
  }

  /** Whether the user really wants it. */
  confirm(profile: string, roleId: string) {
    const role = this.labelOf(roleId)
    return this.$popup.confirm({
      title: this.$translate.text('organizations.roles.change.confirmation.title'),
      template: this.$translate.instant('organizations.roles.change.confirmation', {
        profile,
        role,
      }),
    })
  }

  /** Tells of a refusal until the user has taken note of it. */
  report(messageId: MessageKey, params: MessageParams) {
    this.notes.reportError({
      message: this.$translate.text(messageId, params),
      removal: this.notes.REMOVAL.NEVER,
      toasts: { [NoteState.ERROR]: true },
    })
  }
}

export const buildRoleChanges = injectable(
  ['$popup', '$translate', 'NotificationService'],
  (...services) => new RoleChanges(...services),
)

declare module '~/platform/services' {
  interface Services {
    $roleChanges: RoleChanges
  }
}
