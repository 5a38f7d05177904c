import type { RootState } from './root-state'

/**
 * Reads one part of a slice, and is all that a machine has to know of its place: `...getTask` among
 * its options gives it the selector, and the prefix of its action types.
 */
export interface PartSelector<State> {
  (rootState: RootState): State
  readonly getState: (rootState: RootState) => State
  readonly prefix: string
}

const names = new WeakMap<object, string>()

/** What the part is called that a selector reads. */
export const getPartName = (selector: object) => names.get(selector)

/**
 * Declares the parts of a slice, each by its name and by the state of the machine that stands there:
 *
 *   const part = partsOf(getState)
 *   export const getProjectTask = part<ReduxObservableItemState<TaskRecord>>('projectTask')
 */
export const partsOf =
  (getSlice: (rootState: RootState) => object) =>
  <State>(name: string, prefix = `@@${name}`): PartSelector<State> => {
    // Only a machine that keeps such a state takes the selector, and `defineSlice` puts it there.
    const getState = (rootState: RootState) =>
      (getSlice(rootState) as Record<string, State>)[name] as State
    names.set(getState, name)
    return Object.assign(getState, { getState, prefix })
  }
