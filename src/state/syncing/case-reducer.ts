import type { ReduxAction, ReduxActionCreator } from '~/state/action'

type Change<State> = (state: State, action: ReduxAction<never, never>) => State

/** What one kind of action does to a slice. */
export const on = <State, Payload, Meta>(
  { TYPE }: ReduxActionCreator<Payload, Meta>,
  change: (state: State, payload: Payload, action: ReduxAction<Payload, Meta>) => State,
): [string, Change<State>] => [
  TYPE,
  (state, action) => change(state, action.payload, action as ReduxAction<Payload, Meta>),
]

/** Applies the case of an action's type; without one the state stays the same object. */
export function reduceCases<State>(cases: readonly [string, Change<State>][]) {
  const changes = new Map(cases)
  return (state: State, action: ReduxAction): State => {
    const change = changes.get(action.type)
    return change ? change(state, action as ReduxAction<never, never>) : state
  }
}
