/*
 * Runs the screen on which an organization's members, their roles and its invitations are managed.
 * The constructor turns the organization chosen in the store into a stream of partial updates,
 * once access to it is granted, and assigns each of them to the fields of the same name. Commands
 * read these fields, mostly ask a question first, and then send the change to the organization or
 * the invitation. They don't write the result into the lists themselves: it comes back through the
 * same stream. `working` and `changes` hold what is still under way.
 */
import type angular from 'angular'
import { catchError, EMPTY, map, switchMap } from 'rxjs'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import { stateGoBack } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { watchAccess } from '~/app/navigation/watch-access'
import type { PendingRoles } from '~/auth/access/role-changes'
import { RowsAtWork } from '~/core-components/lists/rows-at-work'
import { LOSS } from '~/core-components/overlays/popup'
import type { LoadingMode } from '~/core-components/page/view-states'
import { INFINITE_SCROLL_COMPLETE } from '~/core-components/searching/filtering/infinite-scroll'
import { getLinkId } from '~/core-utilities/links'
import { blockPerItem, blockPromise } from '~/core-utilities/misc'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { tellFailure } from '~/core-utilities/tell-save-failure'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { MessageKey } from '~/i18n/en'
import { INVITE_STATUS } from '~/organizations/invite-status'
import { buildLogger } from '~/organizations/logger'
import type { PeopleRecord } from '~/personnel/people-record'
import type { Services } from '~/platform/services'
import { inviteDialog } from './invite-dialog'
import importTemplate from './invite-import.html?raw'
import { InvitesImportController } from './invite-import-controller'
import { followMembers, type Invite, type Member, type Organization } from './members'
import { tellSending } from './tell-sending'

const MAY_EDIT = 'organization_access_edit'
/** So many rows of a section are drawn at first; more follow when its end comes in sight. */
const PAGE_SIZE = 20

/** What can be done with an invitation: it is open, or over. */
const OPEN_ACTIONS = [
  { name: 'edit', icon: 'Edit', label: 'default.edit.label' },
  { name: 'resend', icon: 'Send', label: 'invites.manage.resend.label' },
  { name: 'cancel', icon: 'Close', label: 'default.cancel.label', isDestructive: true },
]
/**
 * Each `name` in these two lists is also the name of a method of the controller: `edit`, `resend`,
 * `cancel` and `deleteInvite`.
 */
const LAST_ACTIONS = [
  { name: 'deleteInvite', icon: 'Trash', label: 'default.delete.label', isDestructive: true },
]

/**
 * Has no `locals` of its own; `open` adds the organization when the dialog is shown.
 */
const importDialog = {
  template: importTemplate,
  controller: InvitesImportController,
  controllerAs: 'invitesImport',
}

const logger = buildLogger('controllers')
/** Somebody's profile leads to the user; of a user's own person only the second link does. */
const userIdOf = (person?: PeopleRecord | null) =>
  getLinkId(person, 'aliasFor') ?? getLinkId(person, 'user')

/** Who belongs to the current organization, with which role, and who is invited to it. */
export class MembersManageController {
  /**
   * AngularJS injects by position, so this list has to keep the order of the constructor's
   * parameters.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$permissions',
    '$toast',
    '$modal',
    '$popup',
    '$translate',
    '$contextMenu',
    '$roleChanges',
    'OrganizationDomain',
  ]

  /**
   * On the instance too, so that whoever holds the controller can get from a person to the key
   * that `members` and `changes` use.
   */
  readonly userIdOf = userIdOf
  /** Whose lists are shown: all commands go there, whatever is chosen meanwhile. */
  organization?: Organization
  /** Unset until the members are there. */
  loadingMode?: LoadingMode
  /** The memberships by the ids of their users. */
  members: Record<string, Member | undefined> = {}
  /**
   * Sorted by name, and without the people who are no users.
   */
  users: PeopleRecord[] = []
  invites: Invite[] = []
  /** The roles that are on their way to the server, by the ids of their users. */
  changes: PendingRoles = {}
  /** Those of members and of invitations. */
  readonly working = new RowsAtWork()
  /**
   * How many rows of each section may be drawn; `showMore` raises one without touching the other.
   */
  readonly limits = { users: PAGE_SIZE, invites: PAGE_SIZE }

  /**
   * `$permissions` and `OrganizationDomain` are needed only while the streams are built, so they
   * don't become fields.
   */
  constructor(
    private readonly $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    $permissions: Services['$permissions'],
    private readonly $toast: Services['$toast'],
    private readonly $modal: Services['$modal'],
    private readonly $popup: Services['$popup'],
    private readonly $translate: Services['$translate'],
    private readonly $contextMenu: Services['$contextMenu'],
    private readonly $roleChanges: Services['$roleChanges'],
    OrganizationDomain: Services['OrganizationDomain'],
  ) {
    // Lets an id through for those who may edit its access. Others are told so and led to
    // `wayOut`, also when they lose the permission while the screen is open.
    const organizationId$ = watchAccess(
      { $toast, $ngRedux: store },
      {
        // It follows a choice at once, before the record has loaded.
        id$: store.state$.pipe(map((state) => getOrganizationReduxItem(state).id)),
        // Asked anew for each id, as the same user may manage one organization and not the next.
        watch: (id) => $permissions.watchOrganizationPermission(id, MAY_EDIT),
        title: 'invites.manage.header.label',
        wayOut: navStates.orgsList,
      },
    )
    // Both `switchMap`s drop what belongs to the former organization as soon as another id comes,
    // so a late answer can't mix its members into the new lists. Where no record is found, `EMPTY`
    // leaves the fields as they are.
    const lists$ = organizationId$.pipe(
      // On a dead line it comes once that is back.
      switchMap((id) => OrganizationDomain.$get(id, true)),
      switchMap((organization) => (organization ? followMembers(store, organization) : EMPTY)),
      catchError(epicErrorHandler(logger, 'organization$')),
    )
    // The keys of each part have to match the field names, because `Object.assign` copies them
    // blindly. `$applyAsync` brings the change into a digest, and parts that arrive close together
    // share one.
    $scope.$subscribeOnScope(lists$, (part) =>
      $scope.$applyAsync(() => void Object.assign(this, part)),
    )
  }

  goBack = () => this.store.dispatch(stateGoBack({ state: navStates.orgsList }))

  /**
   * Without an invitation the dialog gets null and makes a new one.
   */
  edit = blockPromise((invite?: Invite) =>
    this.open({ ...inviteDialog, locals: { person: null, invite: invite ?? null } }),
  )

  create = () => this.edit()

  openInviteImport = blockPromise(() => this.open(importDialog))

  /**
   * Dismissing the menu rejects its promise; the `catch` turns that into a normal end.
   */
  openContext = blockPromise(() =>
    this.$contextMenu
      .show({
        titleMessageId: 'organizations.members.context.title.label',
        cancelMessageId: 'defaults.context.cancel.label',
        actions: [
          {
            messageId: 'organizations.members.context.add.invite.label',
            // `void` drops the promise, so the menu gets nothing to wait for.
            action: () => void this.create(),
          },
          {
            messageId: 'organizations.members.context.csv.invite.label',
            action: () => void this.openInviteImport(),
          },
        ],
      })
      .catch(() => {
        // Nothing was chosen.
      }),
  )

  /**
   * Undefined for a missing id, for somebody who is no member, and for a membership without a
   * role.
   */
  roleOf(userId?: string | null) {
    return userId ? this.members[userId]?.role?.id : undefined
  }

  /** Nobody changes their own role, and only an owner changes an owner's. */
  canEdit(userId?: string | null) {
    // An admin may change a user's role but not an owner's, while an owner may change that of
    // another owner. As long as either role is unknown the answer is no, so nothing can be edited
    // before the memberships have arrived.
    const ownId = getSignedInUserId()
    const [own, role] = [this.roleOf(ownId), this.roleOf(userId)]
    if (!own || !role || userId === ownId) return false
    return role !== 'owner' || own === 'owner'
  }

  promptUpdate = (profile?: PeopleRecord | null, roleId?: string | null) => {
    // Taken once at the start, so that the change still goes to this organization if another one
    // is chosen while the question is open.
    const { organization, changes } = this
    const userId = userIdOf(profile)
    if (!organization || !userId || !roleId) return
    return this.$roleChanges.change(changes, {
      id: userId,
      roleId,
      profile: profile?.name ?? '',
      // A function and not a value: the role is read again after the question, which is how a
      // change that a colleague made in the meantime is noticed.
      getRole: () => this.roleOf(userId),
      send: () => organization.changeRole(userId, roleId),
      failure: 'organizations.roles.change.error',
    })
  }

  /**
   * Checks for one's own row before it asks anything, so that nobody confirms a removal that is
   * then turned down. The organization is read before the question, and `&&` keeps the request
   * from starting without a yes.
   */
  removeUser = blockPerItem((profile?: PeopleRecord | null) => {
    const { organization } = this
    const userId = userIdOf(profile)
    if (!organization || !userId) return logger.warn('There is no user to remove')
    if (userId === getSignedInUserId())
      return this.$toast.showI18nMessage({
        messageId: 'organizations.user.remove.self.message',
        type: TOAST_TYPES.info,
      })
    return this.confirm(
      'organizations.user.remove.label',
      'organizations.user.remove.confirmation',
      profile?.name,
    ).then(
      (isConfirmed) =>
        isConfirmed && this.tellFailure(profile, organization.removeUser(userId, true)),
    )
  })

  actionsOf = ({ status }: Invite) => (INVITE_STATUS.complete(status) ? LAST_ACTIONS : OPEN_ACTIONS)

  /**
   * An invitation that is over can't be sent again, even if its row still offered that when it was
   * clicked. The message about the sending waits for the server; a failure shows the error
   * instead.
   */
  resend = blockPerItem((invite?: Invite | null) => {
    if (!invite || INVITE_STATUS.complete(invite.status))
      return logger.warn('There is no open invitation to send again')
    return this.tellFailure(
      invite,
      invite.resend().then(() => tellSending(this.$toast, invite)),
    )
  })

  cancel = blockPerItem((invite?: Invite | null) => {
    if (!invite) return logger.warn('There is no invitation to cancel')
    return this.confirm('invites.cancel.label', 'invites.cancel.confirmation', invite).then(
      (isConfirmed) => isConfirmed && this.tellFailure(invite, invite.cancel()),
    )
  })

  deleteInvite = blockPerItem((invite?: Invite | null) => {
    if (!invite) return logger.warn('There is no invitation to delete')
    return this.confirm('invites.delete.label', 'invites.delete.confirmation', invite).then(
      (isConfirmed) => isConfirmed && this.tellFailure(invite, invite.$delete()),
    )
  })

  /**
   * From 20 rows to 40, then 60. The event is put off with `$applyAsync`, so listeners hear it
   * only after this call has ended.
   */
  showMore(section: 'users' | 'invites') {
    this.limits[section] += PAGE_SIZE
    this.$scope.$applyAsync(() => this.$scope.$broadcast(INFINITE_SCROLL_COMPLETE))
  }

  /**
   * Adds the organization last, so a dialog's own `locals` can't replace it. Before an
   * organization is there nothing opens and the result is undefined.
   */
  private open(dialog: Parameters<Services['$modal']['show']>[0]) {
    const { organization } = this
    if (!organization) return logger.debug('No organization detected. Aborting.')
    return this.$modal.show({ ...dialog, locals: { ...dialog.locals, organization } }).catch(() => {
      // Closed without a result.
    })
  }

  /** The rows go on showing what the server has. */
  private tellFailure(row: unknown, command: PromiseLike<unknown>) {
    // Marks the row as busy while the command runs. A failure is logged and shown here and then
    // counts as settled, so callers get a promise that doesn't reject for it. The bare
    // `tellFailure` below is the imported function, not this method.
    return this.working.during(row, command).then(undefined, (err) => {
      logger.warn({ err }, 'A change of the members failed')
      tellFailure(this.$toast, err)
    })
  }

  /**
   * Resolves to whether the user agreed. The target goes through `String`, so an invitation is
   * named by its own `toString`, and a profile by the name passed in.
   */
  private confirm(title: MessageKey, question: MessageKey, target: unknown) {
    const { $popup, $translate } = this
    const template = $translate.instant(question, { name: String(target) })
    return $popup.confirm({ title: $translate.text(title), template, cssClass: LOSS })
  }
}
