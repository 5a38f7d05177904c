import type { Middleware } from 'redux'
import { Subject } from 'rxjs'
import type { ReduxAction } from '~/state/action'
import { buildLogger } from '~/state/logger'
import type { Epic, EpicDependencies, EpicStore } from './epic'

const logger = buildLogger('epics')

/**
 * Runs epics on the stream of actions, each action after the reducers have applied it. What an epic
 * emits is dispatched at once, inside the dispatch that caused it: so the epics later in the list
 * see the answer before its cause, and a pending record is never sent twice.
 */
export function createEpicMiddleware(
  epics: readonly Epic[],
  dependencies: EpicDependencies,
): Middleware {
  return (api) => {
    const action$ = new Subject<ReduxAction>()
    const store: EpicStore = {
      getState: () => api.getState(),
      dispatch: api.dispatch as unknown as EpicStore['dispatch'],
    }
    let started = false
    const start = () => {
      if (started) return
      started = true
      for (const epic of epics)
        epic(action$.asObservable(), store, dependencies).subscribe({
          next: store.dispatch,
          error: (err) => logger.error({ err }, `epic "${epic.name}" ended by an error`),
        })
    }
    // The store refuses dispatches while its middlewares are being built.
    queueMicrotask(start)
    return (next) => (action) => {
      start()
      const result = next(action)
      action$.next(action as ReduxAction)
      return result
    }
  }
}
