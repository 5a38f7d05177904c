/*
 * Reads the `personnel` slice of the store: `getState` takes it out, and `part`, built on that,
 * makes a selector for the key it is given.
 */
import type { PeopleRecord } from '~/personnel/people-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ModalStateOf } from '~/state/modals/react-redux-modal'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { PeopleChoice, PeopleFilterOptions } from './people-choice'

declare module '~/state/root-state' {
  interface RootState {
    /**
     * A bare object, so the compiler cannot check the keys and types given to `part` below.
     */
    personnel: object
  }
}

export const getState = ({ personnel }: RootState) => personnel

const part = partsOf(getState)

export const getPeopleList = part<ReduxObservableListState<PeopleRecord>>('people')
/** Everybody, for screens that look people up by their ids. */
export const getOrganizationPeople =
  part<ReduxObservableListState<PeopleRecord>>('organizationPeople')
/** A person or a team, from whichever list has told of them. */
export const findPeople = (state: RootState, id: string) =>
  getPeopleList(state).list[id] ?? getOrganizationPeople(state).list[id]
export const getPeopleSelectorList =
  part<ReduxObservableListState<PeopleRecord, PeopleFilterOptions>>('peopleSelector')
/**
 * The dialog spreads this into its options, so what `part` returns needs properties of its own
 * besides being callable.
 */
export const getPeopleSelectorModal = part<ModalStateOf<PeopleChoice>>('peopleSelectorModal')
