import type angular from 'angular'
import { NoteState } from '~/app/notifications/note'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { DELETED } from '~/domain/merge-edit'
import type { MessageKey } from '~/i18n/en'
import { injectable, type Services } from '~/platform/services'
import type { MessageParams } from '~/platform/translation'

interface RoleChange {
  /** By which the page lists who is to have the role. */
  id: string
  roleId: string
  profile: string
  /** As it is by now. Whoever has none yet gets one without a question. */
  getRole(): string | null | undefined
  send(): angular.IPromise<unknown>
  failure: MessageKey
  /** What else the sentence of a failure names. */
  params?: MessageParams
}

/** The roles that a page has sent, by the ids of who is to have them. */
export type PendingRoles = Record<string, string | undefined>

/** What all screens have in common on which members get other roles. */
class RoleChanges {
  constructor(
    private readonly $q: angular.IQService,
    private readonly $popup: Services['$popup'],
    private readonly $translate: Services['$translate'],
    private readonly notes: Services['NotificationService'],
  ) {}

  labelOf(roleId: string) {
    return this.$translate.text(`organizations.roles.${roleId}.label`)
  }

  /**
   * Asks first. The role is pending until the server has taken it: then the record has it, or still
   * the old one. Gives whether it was taken.
   */
  change(pending: PendingRoles, change: RoleChange): angular.IPromise<boolean> {
    const { id, roleId, profile, getRole, send, failure, params } = change
    if (pending[id]) return this.$q.resolve(false)
    pending[id] = roleId
    const former = getRole()
    return this.$q
      .resolve(!former || this.confirm(profile, roleId))
      .then((isConfirmed) => isConfirmed && this.settle(change, former))
      .then((isWanted) => (isWanted ? send().then(() => true) : false))
      .catch(() => {
        this.report(failure, { ...params, profile, role: this.labelOf(roleId) })
        return false
      })
      .finally(() => {
        delete pending[id]
      })
  }

  /** Others may have given another role while the question was read. */
  private async settle(change: RoleChange, former: string | null | undefined): Promise<boolean> {
    const { roleId, profile, getRole } = change
    const latest = getRole()
    if (latest === former || latest === roleId) return true
    const sides = await settleConflicts([
      {
        label: { text: profile },
        mine: this.labelOf(roleId),
        theirs: latest ? this.labelOf(latest) : DELETED,
      },
    ])
    return sides?.[0] === 'mine' && this.settle(change, latest)
  }

  private confirm(profile: string, roleId: string) {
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
  ['$q', '$popup', '$translate', 'NotificationService'],
  (...services) => new RoleChanges(...services),
)

declare module '~/platform/services' {
  interface Services {
    $roleChanges: RoleChanges
  }
}
