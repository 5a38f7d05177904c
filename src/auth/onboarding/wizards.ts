import { getRouter } from '~/app/navigation/selectors'
import { authStates } from '~/auth/route-states'
import type { ResumePoint, Wizard, WizardManager } from '~/core-utilities/wizard'
import { stateGo } from '~/platform/router-store'
import type { Services } from '~/platform/services'

/** Keeps an invited person on the way into their organization. */
export class OrgInviteWizard implements Wizard {
  static readonly $inject = ['$ngRedux']
  private resumePoint?: ResumePoint

  constructor(private readonly store: Services['$ngRedux']) {}

  start(manager: WizardManager) {
    const { currentParams } = getRouter(this.store.getState())
    const accessCode = manager.$$getState('accessCode') ?? currentParams.accessCode
    if (!accessCode) {
      manager.destroy()
      this.store.dispatch(stateGo(authStates.login))
      return
    }
    manager.$$update({ accessCode })
    this.resumePoint = { name: authStates.invitationLogin, params: { accessCode } }
  }

  /** The screen that it resumes at goes on by itself, as do those of its steps. */
  resume() {}
  performAction() {}

  getResumePoint() {
    return this.resumePoint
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
