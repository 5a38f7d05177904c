import type { Middleware } from 'redux'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { pingServer } from '~/state/server/ping-actions'
import type { StoredState } from './engine'
import type { StateEngine } from './state-engine'

export const loadStoredState = makeActionCreator<StoredState>('REDUX_STORAGE_LOAD')

/** With the root state that the device has now. */
export const stateSaved = makeActionCreator<object>('REDUX_STORAGE_SAVE')

/** Asks for what tabs have left on the device that were closed since this one has started. */
export const takeUpStoredWork = makeActionCreator('REDUX_STORAGE_TAKE_UP')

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

  const takeUpWork = async (store: Parameters<Middleware>[0]) => {
    // Each tab watches the device's position for itself.
    const { settings: _position, ...work } = await engine.merge(store.getState)
    store.dispatch({ ...loadStoredState(work) })
    // Its answer is what the work waits for.
    store.dispatch({ ...pingServer() })
  }

  const storageMiddleware: Middleware = (store) => (next) => (action) => {
    const result = next(action)
    const { type } = (action ?? {}) as Partial<ReduxAction>
    // What can't be read now waits for the next start.
    if (type === takeUpStoredWork.TYPE) takeUpWork(store).catch(() => {})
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
