/*
 * Puts together what one REST command needs in the store: action creators under a common prefix, a
 * reducer for its slice and the epics that do the sending. A dispatched sendRequest marks the
 * slice as fetching, while the epics send the request and emit its outcome, which the reducer then
 * stores. Reducer and epics get the same options object, so the same resetActions clear the slice
 * and stop a command that is still awaited.
 */
import { isFunction, isObjectLike, isText, requireOptions } from '~/state/syncing/options'
import { buildActions, type ReduxRequestActions } from './request-actions'
import { type EpicsOptions, ReduxRequestEpics } from './request-epics'
import {
  buildReducer,
  initialState,
  type ReducerOptions,
  type ReduxRequestReducers,
  type ReduxRequestState,
} from './request-reducer'

export type { ReduxRequestActions, ReduxRequestState }

export interface ReduxRequestOptions<Payload, Request, State = ReduxRequestState>
  extends EpicsOptions<Payload, Request, State>,
    ReducerOptions {
  /** Stands before the action types; unique in the app. */
  prefix: string
}

/** One command to the REST API: its actions, its slice of the store and its epics. */
export class ReduxRequest<Payload = object, Request = Payload, State = ReduxRequestState> {
  static readonly initialState = initialState

  readonly actions: ReduxRequestActions<Payload, Request>
  readonly reducers: ReduxRequestReducers
  readonly epics: ReduxRequestEpics<Payload, Request, State>

  constructor(readonly options: ReduxRequestOptions<Payload, Request, State>) {
    requireOptions('ReduxRequest', [
      [isText(options.prefix), 'prefix'],
      [isFunction(options.getState), 'getState'],
      [isObjectLike(options.logger), 'logger'],
      [isObjectLike(options.requestFactory), 'requestFactory'],
      [isFunction(options.buildRequest), 'buildRequest'],
      [isFunction(options.getResponseStatus), 'getResponseStatus'],
    ])
    // The actions come first, because the reducer and the epics both match on the TYPE of these
    // very creators.
    this.actions = buildActions(options)
    this.reducers = buildReducer(this.actions, options)
    this.epics = new ReduxRequestEpics(this.actions, options)
  }
}
