/*
 * Maps action types to changes of a request's status and error. buildReducer gives a reducer for a
 * slice of its own, and a wrapper that applies the same reducer to a property of a parent record.
 * In both, actions marked isLeft do not change the request's state, since it is there for the
 * commands that are still awaited.
 */
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import type { ReduxAction } from '~/state/action'
import { RequestStatus } from '~/state/enums'
import type { SliceReducer } from '~/state/slices'
import type { ReduxRequestActions, RequestFailure, SendMeta } from './request-actions'

export interface ReduxRequestState {
  status: RequestStatus
  /** The last failure, or what `requestErrorReducer` made of it. */
  err: unknown
}

export const initialState: ReduxRequestState = { status: RequestStatus.PENDING, err: null }

export interface ReducerOptions {
  /** Creators of other actions that reset this request too. */
  resetActions?: readonly { readonly TYPE: string }[]
  /** Rewrites the state after an error, such as into one with a message key. */
  requestErrorReducer?: (
    state: ReduxRequestState,
    action: ReduxAction<RequestFailure>,
  ) => ReduxRequestState
}

export interface ReduxRequestReducers {
  initialState: ReduxRequestState
  reducer: SliceReducer<ReduxRequestState>
  /** Keeps the request under a property of a parent record, which must exist. */
  buildSubStateReducer<Property extends string>(
    property: Property,
  ): <Parent extends Record<Property, ReduxRequestState>>(
    parent: Parent,
    action: ReduxAction,
  ) => Parent
}

type Change = (payload: Partial<ReduxRequestState>) => ReduxRequestState

export function buildReducer<Payload, Request>(
  actions: ReduxRequestActions<Payload, Request>,
  { resetActions = [], requestErrorReducer }: ReducerOptions,
): ReduxRequestReducers {
  const { resetRequest, leaveRequest, sendRequest, requestSuccess, requestError } = actions
  const reset: Change = () => initialState
  // A failure with EDITING_GOES_ON goes back to the initial state instead of ERROR, so the slice
  // keeps no trace of it.
  const changes = new Map<string, Change>([
    [sendRequest.TYPE, () => ({ status: RequestStatus.IS_FETCHING, err: null })],
    [requestSuccess.TYPE, ({ status }) => ({ status: status as RequestStatus, err: null })],
    [
      requestError.TYPE,
      ({ err }) => (err === EDITING_GOES_ON ? initialState : { status: RequestStatus.ERROR, err }),
    ],
    [resetRequest.TYPE, reset],
    [leaveRequest.TYPE, reset],
  ])
  // Copied before resetActions are added, so it holds just the request's own types. The added ones
  // reset a slice of its own, but buildSubStateReducer gives the parent back as it is for them.
  const ownTypes = new Set(changes.keys())
  for (const { TYPE } of resetActions) changes.set(TYPE, reset)

  const reducer: SliceReducer<ReduxRequestState> = (state = initialState, action) => {
    const change = changes.get(action.type)
    if (!change || (action.meta as SendMeta | undefined)?.isLeft) return state
    // Each change sets both status and err, so a new command or a success clears the last error.
    // Further properties that requestErrorReducer has put into the state outlast even a reset.
    const next = { ...state, ...change(action.payload as Partial<ReduxRequestState>) }
    // The rewrite gets the state after the change, and runs for EDITING_GOES_ON too, then with the
    // initial status.
    return requestErrorReducer && action.type === requestError.TYPE
      ? requestErrorReducer(next, action as ReduxAction<RequestFailure>)
      : next
  }

  return {
    initialState,
    reducer,
    // Other actions give back the same parent object. An own type copies the parent, even when
    // isLeft leaves the request's state as it was.
    buildSubStateReducer: (property) => (parent, action) =>
      ownTypes.has(action.type)
        ? { ...parent, [property]: reducer(parent[property], action) }
        : parent,
  }
}
