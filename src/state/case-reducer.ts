import type { ActionSource, ReduxAction } from './action'

type Change<State> = (state: State, payload: never) => State

/** What one kind of action does to a slice. */
export const on = <State, Payload>(
  { TYPE }: ActionSource<Payload>,
  change: (state: State, payload: Payload) => State,
): [string, Change<State>] => [TYPE, change]

/** Applies the case of an action's type; without one the state stays the same object. */
export function reduceCases<State>(cases: readonly [string, Change<State>][]) {
  const changes = new Map(cases)
  return (state: State, { type, payload }: ReduxAction): State =>
    changes.get(type)?.(state, payload as never) ?? state
}
