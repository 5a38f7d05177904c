import { applyMiddleware, legacy_createStore as createStore, type Reducer } from 'redux'
import type { ReduxAction } from '~/state/action'
import { buildState$ } from '~/state/store/store-service'
import type { Epic, EpicDependencies } from './epic'
import { createEpicMiddleware } from './epic-middleware'

/** For tests: a store that runs the given machine alone, and remembers the actions in their order. */
export function buildTestStore<State>(
  reducer: (state: State | undefined, action: ReduxAction) => State,
  epics: readonly Epic[],
  dependencies: object = {},
) {
  const actions: ReduxAction[] = []
  const remember = (state: State | undefined, action: ReduxAction) => {
    if (!action.type.startsWith('@@redux/')) actions.push(action)
    return reducer(state, action)
  }
  const store = createStore(
    remember as Reducer<State, ReduxAction>,
    applyMiddleware(createEpicMiddleware(epics, dependencies as EpicDependencies)),
  )
  return {
    ...store,
    actions,
    /** The names of the actions so far, without their prefixes. */
    names: () => actions.map(({ type }) => type.slice(type.lastIndexOf('/') + 1)),
    state$: buildState$(store),
  }
}
