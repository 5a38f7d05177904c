import type { DeleteError } from '~/state/feature'
import { completeOptions } from './complete-options'
import type { ListParts } from './epics/list-machine'
import { ReduxListEpics } from './epics/redux-list-epics'
import { buildListActions, type ReduxObservableListActions } from './list-actions'
import type { ListSettings, ReduxObservableListOptions } from './list-options'
import { buildListTurns, type ListTurns } from './list-turns'
import { buildListReducer, type ReduxObservableListReducers } from './reducer/list-reducer'

/**
 * A paged, filtered list that stays in step with the server. The feature names it in its slice, and may
 * wrap its reducer and add to its epics before. What `ReduxListStreamedContainer` makes of a view shows
 * the list, which runs while that is on screen.
 */
export class ReduxList<Item, FilterOptions = object> {
  readonly options: ListSettings<Item, FilterOptions>
  readonly actions: ReduxObservableListActions<Item, FilterOptions>
  readonly reducers: ReduxObservableListReducers<Item, FilterOptions>
  readonly epics: ReduxListEpics
  readonly deleteError?: DeleteError
  /** For the containers, which start and end the list by it. */
  readonly turns: ListTurns<Item, FilterOptions>

  constructor(given: ReduxObservableListOptions<Item, FilterOptions>) {
    this.options = completeOptions(given)
    this.actions = buildListActions(this.options)
    this.reducers = buildListReducer(this.actions, this.options)
    this.epics = new ReduxListEpics(this as unknown as ListParts)
    this.turns = buildListTurns(this)
    if (given.useDelete) this.deleteError = this.actions.deleteItemError
  }
}
