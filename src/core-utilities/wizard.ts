/** Where a flow goes on after a restart of the app. */
export interface ResumePoint {
  name: string
  params?: Record<string, unknown> | null
}

/** What the manager of wizards offers to the one that it runs; its fields outlive the app. */
export interface WizardManager {
  $$update(fields: Record<string, unknown>): void
  /** Null without a record. */
  $$getState(name: string): unknown
  destroy(): void
}

/** A flow of several screens that survives a restart of the app. */
export interface Wizard {
  start(manager: WizardManager): void
  resume(manager: WizardManager): void
  /** None before the flow has begun. */
  getResumePoint(actionName: string, actionParams?: object): ResumePoint | undefined
  performAction(actionName: string, actionParams?: object): void
}
