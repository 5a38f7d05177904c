import { completeOptions, type ItemSettings, type ReduxObservableItemOptions } from './item-options'
import { buildReducer, type ReduxObservableItemReducers } from './item-reducer'
import type { ItemParts } from './item-requests'
import { buildActions, type ReduxObservableItemActions } from './item-state'
import { ReduxItemEpics } from './redux-item-epics'

/**
 * One server record, observed by its id and kept in step with the server. The feature names it in its
 * slice.
 */
export class ReduxItem<Item> {
  readonly options: ItemSettings<Item>
  readonly actions: ReduxObservableItemActions<Item>
  readonly reducers: ReduxObservableItemReducers<Item>
  readonly epics: ReduxItemEpics

  constructor(given: ReduxObservableItemOptions<Item>) {
    this.options = completeOptions(given)
    this.actions = buildActions(this.options)
    this.reducers = buildReducer(this.actions, this.options)
    this.epics = new ReduxItemEpics(this as unknown as ItemParts)
  }
}
