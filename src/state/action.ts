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

/**
 * Takes the type whole, or as a prefix and a name. An absent payload becomes an empty record; null
 * stays null.
 */
export function makeActionCreator<Payload = object, Meta = unknown>(
  ...names: [type: string] | [prefix: string, name: string]
): ReduxActionCreator<Payload, Meta> {
  const type = names.join('/')
  const create = (payload = {} as Payload, meta?: Meta) => ({ type, payload, meta })
  return Object.assign(create, { TYPE: type })
}

/** A creator whose arguments become the payload in a way of its own. */
export const defineAction = <Given extends unknown[], Payload>(
  type: string,
  toPayload: (...given: Given) => Payload,
) => Object.assign((...given: Given) => ({ type, payload: toPayload(...given) }), { TYPE: type })

/** Whatever makes actions of one type, from arguments of its own. */
export interface ActionSource<Payload = unknown> {
  (...given: never[]): ReduxAction<Payload>
  readonly TYPE: string
}

/** Narrows a stream of actions to those made by the given creators. */
export function ofType<Creators extends readonly ActionSource[]>(
  ...creators: Creators
): OperatorFunction<ReduxAction, ReturnType<Creators[number]>> {
  const types = new Set(creators.map(({ TYPE }) => TYPE))
  return filter((action): action is ReturnType<Creators[number]> => types.has(action.type))
}
