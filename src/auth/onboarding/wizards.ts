import { getRouter } from '~/app/navigation/selectors'
import { authStates } from '~/auth/route-states'
import type { Wizard, WizardManager } from '~/core-utilities/wizards'
import { stateGo } from '~/platform/router-store'
import type { Services } from '~/platform/services'

/** Keeps an invited person on the way into their organization. */
export class OrgInviteWizard implements Wizard {
  static readonly $inject = ['$ngRedux']
  private manager?: WizardManager

  constructor(private readonly store: Services['$ngRedux']) {}

  start(manager: WizardManager) {
    this.manager = manager
    const { currentParams } = getRouter(this.store.getState())
    const accessCode = manager.$$getState('accessCode') ?? currentParams.accessCode
    if (!accessCode) {
      manager.destroy()
      this.store.dispatch(stateGo(authStates.login))
      return
    }
    manager.$$update({ accessCode })
  }

  resume(manager: WizardManager) {
    this.manager = manager
  }

  /** The screens of its steps go on by themselves. */
  performAction() {}

  /** None before the flow has begun. */
  getResumePoint() {
    const accessCode = this.manager?.$$getState('accessCode')
    return accessCode ? { name: authStates.invitationLogin, params: { accessCode } } : undefined
  }
}

/** The sign-up of a new user, whose screens keep nothing. */
export class NewUserWizard implements Wizard {
  start() {}
  resume() {}
  performAction() {}
  getResumePoint() {
    return undefined
  }
}

declare module '~/platform/services' {
  interface Services {
    OrgInviteWizard: OrgInviteWizard
    NewUserWizard: NewUserWizard
  }
}
