/*
 * Joins the router, the state version and the slices of all features into one reducer, and wraps
 * it so that errors are logged.
 */
import { buildLogger } from '~/core-utilities/logging/logger'
import { ROUTER_NAME, type RouterState, routerReducer } from '~/platform/router-store'
import type { Feature, SliceReducers } from '~/state/feature'
import { stateVersionProp, versionReducer } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { combineSlices, type SliceReducer } from '~/state/slices'
import { features } from './features'

declare module '~/state/root-state' {
  interface RootState {
    router: RouterState
  }
}

const logger = buildLogger('globals/rootReducer')

type SlicesOf<Record> = Record extends { reducers: infer Slices } ? Slices : never
/**
 * Turns a union into an intersection: `{ a: A } | { b: B }` becomes `{ a: A } & { b: B }`, so that
 * the joined object is known to have every slice.
 */
type Joined<Union> = (Union extends unknown ? (part: Union) => void : never) extends (
  whole: infer Whole,
) => void
  ? Whole
  : never

/**
 * Features without reducers add nothing. If two use the same slice name, the later one wins.
 */
const joinSlices = <Records extends readonly Feature[]>(records: Records) =>
  Object.assign({}, ...records.map(({ reducers }) => reducers)) as Joined<SlicesOf<Records[number]>>

/** Does not compile while a slice of the root state has no reducer. */
const slices: SliceReducers = {
  [ROUTER_NAME]: routerReducer,
  [stateVersionProp]: versionReducer,
  ...joinSlices(features),
}

export const baseRootReducer = combineSlices<RootState>(slices)

export const rootReducer: SliceReducer<RootState> = (state, action) => {
  try {
    return baseRootReducer(state, action)
  } catch (err) {
    // Logged and thrown again, so the caller still learns that the action failed.
    logger.error({ err }, 'Error occurred in reducer')
    throw err
  }
}
