import type { MessageKey } from '~/i18n/en'
import { injectable, type Services } from '~/platform/services'
import type { MessageParams } from '~/platform/translation'

/** The notification panel comes with the news; a toast stands in for it. */
interface ErrorNotes {
  REMOVAL: { NEVER: number }
  reportError(note: { removal: number; message: string; toasts: Record<number, boolean> }): unknown
}

const ERROR = 0

/** What all screens have in common on which members get other roles. */
export class RoleChanges {
  constructor(
    private readonly $popup: Services['$popup'],
    private readonly $translate: Services['$translate'],
    private readonly $toast: Services['$toast'],
    private readonly $injector: Services['$injector'],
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
    const message = this.$translate.text(messageId, params)
    if (!this.$injector.has('NotificationService')) {
      this.$toast.showMessageSync(message, null, 'error', { toastOptions: { autoClose: false } })
      return
    }
    const notes = this.$injector.get<ErrorNotes>('NotificationService')
    notes.reportError({ removal: notes.REMOVAL.NEVER, message, toasts: { [ERROR]: true } })
  }
}

export const buildRoleChanges = injectable(
  ['$popup', '$translate', '$toast', '$injector'],
  (...services) => new RoleChanges(...services),
)

declare module '~/platform/services' {
  interface Services {
    $roleChanges: RoleChanges
  }
}
