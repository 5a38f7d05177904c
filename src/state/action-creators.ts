import { makeActionCreator, type ReduxAction, type ReduxActionCreator } from './action'

interface PayloadActionCreator<Given, Sent, Meta = unknown> {
  (payload?: Given, meta?: Meta): ReduxAction<Sent, Meta>
  readonly TYPE: string
}

/** A creator that completes what it is given, such as with a request id or the current time. */
export function makePayloadActionCreator<Given, Sent, Meta = unknown>(
  prefix: string,
  { type, payload: complete }: { type: string; payload: (payload: Given) => Sent },
): PayloadActionCreator<Given, Sent, Meta> {
  const creator = makeActionCreator<Sent, Meta>(prefix, type)
  const create = (payload = {} as Given, meta?: Meta) => creator(complete(payload), meta)
  return Object.assign(create, { TYPE: creator.TYPE })
}

type Creators<Payloads> = { [Name in keyof Payloads]: ReduxActionCreator<Payloads[Name]> }

type Entry<Payloads> = {
  [Name in keyof Payloads]: {
    name: Name
    type: string
    payload?: (payload: Payloads[Name]) => Payloads[Name]
  }
}[keyof Payloads]

/**
 * A record of creators under one prefix, their payloads given by name; an existing record is
 * extended in place:
 *
 *   makeActionCreators<{ mute: { id: string } }>('@@calls', [{ name: 'mute', type: 'MUTE' }])
 */
export function makeActionCreators<Payloads extends object, Base extends object = object>(
  prefix: string,
  entries: readonly Entry<Payloads>[],
  actions = {} as Base,
): Base & Creators<Payloads> {
  const creators = entries.map(({ name, type, payload }) => [
    name,
    payload ? makePayloadActionCreator(prefix, { type, payload }) : makeActionCreator(prefix, type),
  ])
  return Object.assign(actions, Object.fromEntries(creators) as Creators<Payloads>)
}
