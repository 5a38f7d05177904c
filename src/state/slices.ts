import { combineReducers } from 'redux'
import type { ReduxAction } from './action'

export type SliceReducer<State> = (state: State | undefined, action: ReduxAction) => State

/** One slice made of several, each with a reducer of its own. */
export const combineSlices = <State extends object>(
  reducers: {
    [Name in keyof State]: SliceReducer<Exclude<State[Name], undefined>>
  },
) =>
  // The library knows neither optional slices nor actions that always have a payload.
  combineReducers(reducers as never) as unknown as SliceReducer<State>
