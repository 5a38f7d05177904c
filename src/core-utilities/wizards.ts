import angular from 'angular'
import { type RouteParams, stateGo } from '~/platform/router-store'
import { injectable, type Services } from '~/platform/services'
import { type JsonStore, storage } from './storage'

const WIZARD_STATE = 'WIZARD_STATE'

export interface ResumePoint {
  name: string
  params?: RouteParams | null
}

/** What a wizard is offered; the fields that it keeps here outlive the app. */
export type WizardManager = Pick<WizardManagerService, '$$update' | '$$getState' | 'destroy'>

/** A service that leads through several screens. */
export interface Wizard {
  start(manager: WizardManager): void
  resume(manager: WizardManager): void
  /** Where a restart of the app in the middle of a step goes on; none while the wizard cannot say. */
  getResumePoint(actionName: string, actionParams?: unknown): ResumePoint | null | undefined
  performAction(actionName: string, actionParams?: unknown): void
}

interface WizardState {
  serviceName?: string
  resumePoint?: { name: string; prms: RouteParams | null }
  /** What the wizard keeps for itself. */
  [field: string]: unknown
}

declare module '~/platform/services' {
  interface Services {
    WizardManagerService: WizardManagerService
  }
}

/** Runs one flow of several screens at a time, which goes on where it was after a restart of the app. */
export class WizardManagerService {
  private state: WizardState | null = null
  private wizard: Wizard | null = null

  constructor(
    private readonly $injector: Services['$injector'],
    private readonly dispatch: (action: ReturnType<typeof stateGo>) => unknown,
    private readonly store: JsonStore = storage,
  ) {}

  start(wizardName: string) {
    if (this.inWizard()) throw new Error('Attempting to begin a new wizard while one is progress!')
    const wizard = this.$injector.get<Wizard>(wizardName)
    this.wizard = wizard
    this.$$update({ serviceName: wizardName })
    const isRecorded = this.record(wizard, 'start')
    wizard.start(this)
    if (!isRecorded) this.record(wizard, 'start')
  }

  resume() {
    if (!this.inWizard()) throw new Error('Attempting to resume a wizard but none is in progress!')
    const { serviceName = '', resumePoint } = this.state ?? {}
    if (!resumePoint) return this.destroy()
    this.wizard = this.$injector.get<Wizard>(serviceName)
    this.wizard.resume(this)
    this.dispatch(stateGo(resumePoint.name, resumePoint.prms ?? undefined))
  }

  performAction(actionName: string, actionParams?: unknown) {
    if (!this.wizard) throw new Error('This is no wizard in progress!')
    this.record(this.wizard, actionName, actionParams)
    this.wizard.performAction(actionName, actionParams)
  }

  inWizard() {
    this.state = this.store.get<WizardState>(WIZARD_STATE)
    return this.state !== null
  }

  destroy() {
    this.state = null
    this.wizard = null
    this.store.set(WIZARD_STATE, null)
  }

  $$update(fields: WizardState) {
    this.state = { ...this.state, ...fields }
    this.store.set(WIZARD_STATE, this.state)
  }

  $$getState(field: string) {
    return this.state ? this.state[field] : null
  }

  private record(wizard: Wizard, actionName: string, actionParams?: unknown) {
    const point = wizard.getResumePoint(actionName, actionParams)
    if (point) this.$$update({ resumePoint: { name: point.name, prms: point.params ?? null } })
    return Boolean(point)
  }
}

export const wizardsModule = angular.module('app.core-utilities.wizards', []).factory(
  'WizardManagerService',
  injectable(
    ['$injector'],
    ($injector) =>
      new WizardManagerService($injector, (action) =>
        $injector.get<{ dispatch(action: object): unknown }>('$ngRedux').dispatch(action),
      ),
  ),
).name
