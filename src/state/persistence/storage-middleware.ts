import type { Middleware } from 'redux'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import type { StoredState } from './engine'
import type { StateEngine } from './state-engine'

export const loadStoredState = makeActionCreator<StoredState>('REDUX_STORAGE_LOAD')
const stateSaved = makeActionCreator<object>('REDUX_STORAGE_SAVE')

const OWN_TYPES = [loadStoredState.TYPE, stateSaved.TYPE]

/**
 * Loads the stored state into the store once, and saves the state after every action from then on:
 * an action that comes earlier must not write the initial state over the stored one.
 */
export function buildStatePersistence(engine: StateEngine) {
  let hasLoadSettled = false

  const loadState = async (store: { dispatch(action: ReduxAction): unknown }) => {
    try {
      const stored = await engine.load()
      store.dispatch(loadStoredState(stored))
      return stored
    } finally {
      // What could not be read may still be good: changes are put on top of it.
      hasLoadSettled = true
    }
  }

  const storageMiddleware: Middleware = (store) => (next) => (action) => {
    const result = next(action)
    const { type } = (action ?? {}) as Partial<ReduxAction>
    if (hasLoadSettled && type && !OWN_TYPES.includes(type)) {
      const state = store.getState()
      engine.save(state).then(
        (isSaved) => isSaved && store.dispatch({ ...stateSaved(state) }),
        // The next action saves again.
        () => {},
      )
    }
    return result
  }

  return { loadState, storageMiddleware }
}
