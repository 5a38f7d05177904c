import { filter, type OperatorFunction } from 'rxjs'

export interface ReduxAction<Payload = unknown, Meta = unknown> {
  type: string
  payload: Payload
  meta?: Meta
}

export interface ReduxActionCreator<Payload = object, Meta = unknown> {
  (payload?: Payload, meta?: Meta): ReduxAction<Payload, Meta>
  readonly TYPE: string
}

/** An absent payload becomes an empty record; null stays null. */
export function makeActionCreator<Payload = object, Meta = unknown>(
  type: string,
): ReduxActionCreator<Payload, Meta> {
  const create = (payload = {} as Payload, meta?: Meta) => ({ type, payload, meta })
  return Object.assign(create, { TYPE: type })
}

/** Narrows a stream of actions to those made by the given creators. */
export function ofType<Payload, Meta>(
  ...creators: ReduxActionCreator<Payload, Meta>[]
): OperatorFunction<ReduxAction, ReduxAction<Payload, Meta>> {
  const types = new Set(creators.map(({ TYPE }) => TYPE))
  return filter((action): action is ReduxAction<Payload, Meta> => types.has(action.type))
}
