import { combineReducers } from 'redux'
import type { ReduxAction } from './action'
import type { Epic } from './epics/epic'
import type { DeleteError, SliceReducers } from './feature'
import type { RootState } from './root-state'
import { getPartName, type PartSelector } from './slice-parts'
import type { SliceReducer } from './slices'

/** A list, record, command or dialog. */
interface Machine {
  options: object
  /** What only follows another machine has no state of its own. */
  reducers?: { reducer: (state: never, action: ReduxAction) => unknown }
  epics?: { epics: readonly Epic[] }
  /** Goes out when a deletion has failed. */
  deleteError?: DeleteError
}

/** A part with a reducer of its own. */
export const ownPart = <State>(
  getState: PartSelector<State>,
  reducer: SliceReducer<State>,
): Machine => ({ options: { getState }, reducers: { reducer } })

const isMachine = (part: Machine | Epic): part is Machine => typeof part !== 'function'

/** By the name of its part, which its own selector knows. */
const getReducer =
  (slice: string) =>
  ({ options, reducers }: Machine) => {
    if (!reducers) return []
    const { getState, prefix = '' } = options as { getState?: object; prefix?: string }
    const name = getState && getPartName(getState)
    if (!name) throw new Error(`A machine ${prefix} of "${slice}" has a getState of its own`)
    return [[name, reducers.reducer]]
  }

/**
 * All that a feature brings to the store, from the one list of its machines and of its further epics.
 * They stand in the order in which they react to one action.
 */
export function defineSlice<Name extends keyof RootState>(
  slice: Name,
  parts: readonly (Machine | Epic)[],
) {
  const machines = parts.filter(isMachine)
  const reducer = combineReducers(Object.fromEntries(machines.flatMap(getReducer(slice))))
  return {
    // Each part of the slice has the state that its machine keeps, whose selector says the same.
    reducers: { [slice]: reducer } as unknown as Pick<SliceReducers, Name>,
    epics: parts.flatMap((part) => (isMachine(part) ? (part.epics?.epics ?? []) : [part])),
    deleteErrors: machines.flatMap(({ deleteError }) => deleteError ?? []),
  }
}
