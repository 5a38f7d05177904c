import type { Observable } from 'rxjs'
import type { ServiceName, Services } from '~/platform/services'
import type { ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'

export interface EpicStore {
  getState(): RootState
  dispatch(action: ReduxAction): ReduxAction
}

/**
 * The services that epics name, in one record for all of them. It is filled in the run phase, after
 * the epics have started: read a service when an action arrives, or once `$$injected` has resolved.
 */
export type EpicDependencies<Name extends ServiceName = ServiceName> = Pick<Services, Name> & {
  $$injected: Promise<void>
}

export interface Epic {
  (
    action$: Observable<ReduxAction>,
    store: EpicStore,
    dependencies: EpicDependencies,
  ): Observable<ReduxAction>
  /** Every function may carry such a list; `injectEpic` checks its names. */
  $inject?: readonly string[]
}

/** An epic that reads services: their names give the type of its third argument. */
export const injectEpic = <const Names extends readonly ServiceName[]>(
  names: Names,
  epic: (
    action$: Observable<ReduxAction>,
    store: EpicStore,
    dependencies: EpicDependencies<Names[number]>,
  ) => Observable<ReduxAction>,
): Epic => Object.assign(epic as Epic, { $inject: names })
