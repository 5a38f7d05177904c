/*
 * Turns the people selector modal into a promise by sending resolve and reject along with the
 * choice in the dispatched action.
 */
import { injectable } from '~/platform/services'
import type { PeopleRecord } from './people-record'
import {
  defaultFilterOptions,
  type PeopleChoice,
  type PeopleFilterOptions,
} from './store/people-choice'
import { reactReduxModal } from './store/people-selector-modal'

interface Offer extends Omit<PeopleChoice, 'filterOptions'> {
  filterOptions?: Partial<PeopleFilterOptions>
}

/** Lets the member choose a person or a team; it rejects when nobody was chosen. */
export const buildSelectPeople = injectable(
  ['$ngRedux', '$q'],
  (store, $q) =>
    ({ filterOptions, ...offer }: Offer) =>
      $q<PeopleRecord | undefined>((resolve, reject) => {
        // A partial filter is completed from the defaults: { includeTeams: false } still leaves
        // includeUsers and includeNonUsers true.
        const choice = { ...offer, filterOptions: { ...defaultFilterOptions, ...filterOptions } }
        store.dispatch(reactReduxModal.actions.showModal(choice, { resolve, reject }))
      }),
)
