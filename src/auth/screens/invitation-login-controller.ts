/*
 * Runs the page that an invitation link opens. It looks up the invitation by its access code and
 * shows the outcome through props, whose callbacks open the sign-in form or ask for a new code.
 * Beside that it watches the store: as soon as a user is signed in while this page is in view, it
 * replaces the page with the answer page, or with the list of organizations when there is no code.
 * Every later change of props goes through show.
 */
import type angular from 'angular'
import { filter, take, takeUntil } from 'rxjs'
import { getUser } from '~/app/model/selectors'
import { stateGoForward } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { stateGoPostAuth } from '~/auth/actions'
import type { AuthModalOptions } from '~/auth/auth-state'
import type { InvitationLoginProps } from '~/auth/components/invitation-login'
import { AuthModalMode } from '~/auth/enums'
import { buildLogger } from '~/auth/logger'
import { authStates, getLoginView, IN_ITS_PLACE } from '~/auth/route-states'
import { getIsAuthenticated } from '~/auth/selectors'
import { actions, isFormOpen } from '~/auth/store/auth-modal'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { stateGo } from '~/platform/router-store'
import type { Services } from '~/platform/services'
import { isInView } from '~/state/epics/view-changes'
import { inviteIsValid } from './invite-is-valid'

const logger = buildLogger('controllers')

const { LOGIN, SIGNUP } = AuthModalMode

/** Where the link in an invitation's letter leads. Whoever is signed in goes on to answer it. */
export class InvitationLoginController {
  /**
   * The order must match the constructor's parameters, because AngularJS passes them by position.
   */
  static readonly $inject = [
    '$scope',
    '$stateParams',
    '$ngRedux',
    'OrganizationInviteAccessCodeDomain',
  ]

  /** Replaced as a whole at each change. */
  props: InvitationLoginProps

  constructor(
    private readonly $scope: angular.IScope,
    private readonly params: { accessCode?: string },
    private readonly store: Services['$ngRedux'],
    private readonly AccessCode: Services['OrganizationInviteAccessCodeDomain'],
  ) {
    // With a code the page starts as LOADING and the lookup settles the mode. Without one it
    // starts and stays at NO_INVITE, because findInvite returns at once.
    this.props = {
      mode: params.accessCode ? 'LOADING' : 'NO_INVITE',
      organizationName: '',
      inviterName: '',
      // Only sign-up is allowed here and only login in the next callback, so the form offers no
      // switch between the two.
      signUp: () => this.openForm({ allowedModes: SIGNUP, initialMode: SIGNUP }),
      login: () => this.openForm({ allowedModes: LOGIN }),
      goToLogin: () => void store.dispatch(stateGoForward({ state: getLoginView() })),
      requestNewCode: () => void this.requestNewCode(),
    }
    // Somebody already signed in is about to be sent on, so the lookup is spared.
    if (!getIsAuthenticated(store.getState())) this.findInvite()
    this.leaveWithUser()
  }

  private leaveWithUser() {
    const { params, store } = this
    const { accessCode } = params
    // Whichever way the user signs in, the store shows it, so this one subscription serves both an
    // existing session and a later sign-in. take(1) keeps further changes of state from navigating
    // again.
    store.state$
      .pipe(
        // A page that has been left lives on until the next one has come in.
        filter(({ router }) => isInView(router, [authStates.invitationLogin])),
        // Whose session has run out is still known, but has to sign in again.
        filter((state) => getIsAuthenticated(state) && getUser(state) !== null),
        take(1),
        takeUntil(eventToObservable(this.$scope, VIEW_EVENTS.SCOPE_DESTROY)),
      )
      .subscribe(() =>
        store.dispatch(
          accessCode
            ? stateGo(authStates.invitationRespond, { accessCode }, IN_ITS_PLACE)
            : stateGo(navStates.orgsList, undefined, IN_ITS_PLACE),
        ),
      )
  }

  private async findInvite() {
    const { accessCode } = this.params
    if (!accessCode) return
    try {
      const invite = await this.AccessCode.$get(accessCode)
      // A code that leads to nothing is shown like a missing one. Only a failed request leads to
      // ERROR.
      if (!invite) return this.show({ mode: 'NO_INVITE' })
      const { organizationName = '', inviterName = '' } = invite
      // An expired invitation still passes on its names, so the page can say whose it was.
      const mode = inviteIsValid(invite) ? 'VALID_CODE_NEED_AUTH' : 'EXPIRED_CODE'
      this.show({ mode, organizationName, inviterName })
    } catch (err) {
      logger.error({ err }, 'Failed to retrieve access code')
      this.show({ mode: 'ERROR' })
    }
  }

  private async requestNewCode() {
    this.show({ mode: 'REQUESTING_CODE' })
    try {
      await this.AccessCode.requestNewCode(this.params.accessCode as string)
      this.show({ mode: 'REQUESTING_CODE_SUCCESS' })
    } catch (err) {
      // A rejection without a reason is not logged, but the page shows the failure all the same.
      if (err) logger.error({ err }, 'Failed to request refreshed access code')
      this.show({ mode: 'REQUESTING_CODE_ERROR' })
    }
  }

  /** The form goes with this page. A second one would lie on top of the first. */
  private openForm(options: AuthModalOptions) {
    const { params, store } = this
    const state = store.getState()
    // Covers a click that comes after the session has begun, or a second click while the form is
    // open.
    if (getIsAuthenticated(state) || isFormOpen(state)) return
    const { accessCode } = params
    // The destination is set before the form opens, so it is in place however quickly the sign-in
    // completes.
    store.dispatch(stateGoPostAuth(authStates.invitationRespond, { accessCode }))
    store.dispatch(actions.showModal(options))
    // Not tied to the end of the scope, since leaving the page is the very moment it waits for. It
    // ends by itself with the first state in which the page is out of view.
    store.state$
      .pipe(
        filter(({ router }) => !isInView(router, [authStates.invitationLogin])),
        take(1),
      )
      .subscribe(() => store.dispatch(actions.hideModal()))
  }

  private show(change: Partial<InvitationLoginProps>) {
    // Called after awaits, which AngularJS does not notice, so the change is queued for a digest.
    // props is read only when the callback runs, so two queued changes build on each other.
    this.$scope.$applyAsync(() => {
      this.props = { ...this.props, ...change }
    })
  }
}
