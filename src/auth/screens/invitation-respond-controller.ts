/*
 * Finds out whether a member can still answer an invitation, shows the message and button that
 * fit, and sends the answer. A lookup goes from `load` through `find` to `show`, which applies the
 * outcome inside a digest and lets `switchTo` copy the matching face onto the controller. `accept`
 * and `reject` share `answer`, which moves on to another state only while this page is in view,
 * and otherwise comes back to `show` if something failed. A watch takes the question away when the
 * invitation is withdrawn while it is on the screen.
 */
import type angular from 'angular'
import { selectedOrganization } from '~/app/model/actions'
import { stateGoForward } from '~/app/navigation/router-actions'
import { navStates, userStates } from '~/app/navigation/state-names'
import type { User } from '~/auth/auth-service'
import { buildLogger } from '~/auth/logger'
import { authStates } from '~/auth/route-states'
import { forgetTarget } from '~/auth/store/post-auth-target'
import { isRefusal } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { getLinkId } from '~/core-utilities/links'
import type { MessageKey } from '~/i18n/en'
import type { InviteReply } from '~/organizations/domain/user-invite'
import { INVITE_STATUS } from '~/organizations/invite-status'
import type { Services } from '~/platform/services'
import { isInView } from '~/state/epics/view-changes'
import { inviteIsValid } from './invite-is-valid'

const logger = buildLogger('controllers')

interface Face {
  message: MessageKey | ''
  /** Empty where there is nothing to do. */
  button: MessageKey | ''
  /**
   * The name of a method, not the function, because the table exists before any controller does;
   * `switchTo` looks it up on the instance.
   */
  action?: 'ignore' | 'requestNewCode'
}

const HOME = { button: 'auth.invite.home.button', action: 'ignore' } as const

/**
 * `satisfies` checks each entry against `Face` but keeps the literal keys, from which `Mode` is
 * derived. A new mode therefore starts with an entry here.
 */
const FACES = {
  loading: { message: '', button: '' },
  'valid-code': {
    message: 'auth.invite.respond.later',
    button: 'auth.invite.respond.skip',
    action: 'ignore',
  },
  'resent-invite': { message: 'auth.invite.resent.message', ...HOME },
  'expired-code': {
    message: 'auth.invite.expired.message',
    button: 'auth.invite.expired.button',
    action: 'requestNewCode',
  },
  'no-invite': { message: 'auth.invite.missing.message', ...HOME },
  'no-code': { message: 'auth.invite.no.code.message', ...HOME },
  'already-member': { message: 'auth.invite.member.message', ...HOME },
  error: { message: 'auth.invite.error.message', ...HOME },
} as const satisfies Record<string, Face>

type Mode = keyof typeof FACES

const isGone = (err: unknown) => getErrorStatus(err) === 404

/**
 * What a lookup came to. `expired-code` has to carry its `invite`, because the request for a new
 * code is made on that record.
 */
interface Found {
  mode: Mode
  invite?: InstanceType<Services['OrganizationInviteAccessCodeDomain']>
  userInvite?: InstanceType<Services['UserInviteDomain']>
}

/** Shows members the invitation that they came by, and takes their answer. */
export class InvitationRespondController implements Found {
  static readonly $inject = [
    '$scope',
    '$stateParams',
    '$ngRedux',
    'currentUser',
    'OrganizationInviteAccessCodeDomain',
    'UserInviteDomain',
  ]

  /**
   * The `!` is needed because `switchTo` sets these fields through `Object.assign`, which the type
   * checker cannot follow. The constructor calls it before it starts loading.
   */
  mode!: Mode
  message!: Face['message']
  button!: Face['button']
  action?: () => void
  invite: Found['invite']
  userInvite: Found['userInvite']
  /** As it was read: the code goes once the invitation is answered or withdrawn. */
  organizationName?: string
  /** Something is on its way to the server, and the page waits for what comes of it. */
  isWorking = false

  constructor(
    private readonly $scope: angular.IScope,
    { accessCode }: { accessCode?: string },
    private readonly store: Services['$ngRedux'],
    private readonly currentUser: User,
    private readonly AccessCode: Services['OrganizationInviteAccessCodeDomain'],
    private readonly UserInvite: Services['UserInviteDomain'],
  ) {
    // It has led here.
    forgetTarget().catch(() => {})
    this.switchTo(accessCode ? 'loading' : 'no-code')
    if (accessCode) this.load(accessCode)
    $scope.$watch(
      () => this.mode === 'valid-code' && this.isWithdrawn(),
      (isWithdrawn) => {
        // The condition is evaluated in every digest, so it notices records that change in place.
        // Switching the mode makes it false again, so the listener does not repeat the switch.
        if (isWithdrawn) this.switchTo('no-invite')
      },
    )
  }

  /**
   * Without a record this is falsy. A deleted record and one marked as cancelled both count as
   * withdrawn.
   */
  private isWithdrawn() {
    const { userInvite } = this
    return userInvite?.$isGone() || userInvite?.status === INVITE_STATUS.CANCELLED
  }

  accept = () =>
    this.answer(this.userInvite?.accept(), (reply) => {
      // The organization is selected before the page changes. A reply without an `organizationId`
      // still leads on, just with no selection: `{ statusCode: 200 }` dispatches the navigation
      // alone.
      if (reply?.statusCode === 200 && reply.organizationId)
        this.store.dispatch(selectedOrganization(reply.organizationId))
      this.go(authStates.setupCompleteOrgInviteAccepted)
    })

  reject = () => this.answer(this.userInvite?.reject(), () => this.go(navStates.orgsList))

  ignore = () => this.go(userStates.home)

  /**
   * Both outcomes pass through `show`, which clears `isWorking`. Since only a mode is handed over,
   * the old invitation and the organization name are dropped too.
   */
  private requestNewCode = async () => {
    this.isWorking = true
    try {
      await this.invite?.requestNewCode()
      this.show({ mode: 'resent-invite' })
    } catch (err) {
      logger.error({ err }, 'Failed to request a new code')
      this.show({ mode: isGone(err) ? 'no-invite' : 'error' })
    }
  }

  private async load(accessCode: string) {
    try {
      this.show(await this.find(accessCode))
    } catch (err) {
      // A rejection without a value is not logged, but the member still sees the error.
      if (err) logger.error({ err }, 'Failed to retrieve access code')
      this.show({ mode: 'error' })
    }
  }

  /**
   * The order of the checks matters. Validity comes before `associateUser`, so a code that has run
   * out is never tied to the member. Membership comes before the status, so somebody who already
   * belongs to the organization reads that, even if the invitation is complete.
   */
  private async find(accessCode: string): Promise<Found> {
    const invite = await this.AccessCode.$get(accessCode)
    if (!invite) return { mode: 'no-invite' }
    if (!inviteIsValid(invite)) return { mode: 'expired-code', invite }
    const { inviteId } = await invite.associateUser()
    const userInvite = await this.UserInvite.$get(inviteId)
    const orgId = getLinkId(userInvite, 'organization')
    if (!userInvite || !orgId) return { mode: 'no-invite' }
    if (await this.currentUser.isMemberOfOrg(orgId))
      return { mode: 'already-member', invite, userInvite }
    // What has been declined or withdrawn can be answered no more.
    if (INVITE_STATUS.complete(userInvite.status)) return { mode: 'no-invite' }
    return { mode: 'valid-code', invite, userInvite }
  }

  /**
   * `sending` is a call already under way, and `goOn` runs only for a reply that is no refusal.
   * After a 404 the invitation is looked up again by its code, so that the page can show what
   * became of it; other failures show the error face.
   */
  private async answer(
    sending: PromiseLike<InviteReply | null> | undefined,
    goOn: (reply?: InviteReply | null) => void,
  ) {
    // Stays set after a success, as the page is then being left; only `show` clears it.
    this.isWorking = true
    try {
      const reply = await sending
      // A refusal can arrive as an ordinary reply, such as `{ statusCode: 500 }`. Throwing it
      // sends it down the same path as a request that failed.
      if (isRefusal(reply)) throw reply
      // Members who have left meanwhile stay where they are.
      if (isInView(this.store.getState().router, [authStates.invitationRespond])) goOn(reply)
    } catch (err) {
      logger.error({ err }, 'Failed to answer the invitation')
      // Withdrawn, or answered in another tab, while the question was on the screen.
      if (this.invite && isGone(err)) await this.load(this.invite.$id)
      else this.show({ mode: 'error' })
    }
  }

  private go(state: string) {
    this.store.dispatch(stateGoForward({ state }))
  }

  private show({ mode, invite, userInvite }: Found) {
    // The awaits before this resume outside Angular's digest, so without `$applyAsync` the view
    // would not notice the change. Records that the outcome lacks are overwritten with
    // `undefined`, so nothing of an earlier lookup lingers.
    this.$scope.$applyAsync(() => {
      const organizationName = invite?.organizationName
      Object.assign(this, { invite, userInvite, organizationName, isWorking: false })
      this.switchTo(mode)
    })
  }

  private switchTo(mode: Mode) {
    logger.debug(`Switching to mode ${mode}`)
    const { message, button, action }: Face = FACES[mode]
    // A face without an action overwrites the previous one with `undefined`. The actions are arrow
    // functions, so they keep their `this` when called through the `action` field.
    Object.assign(this, { mode, message, button, action: action && this[action] })
  }
}
