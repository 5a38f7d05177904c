import type {
  PEOPLE_LIST_NAME,
  PEOPLE_SELECTOR_LIST_NAME,
  PEOPLE_SELECTOR_MODAL_NAME,
} from '~/personnel/names'
import type { PeopleRecord } from '~/personnel/people-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ModalStateOf } from '~/state/modals/react-redux-modal'
import type { RootState } from '~/state/root-state'
import type { PeopleChoice, PeopleFilterOptions } from './people-choice'

export interface PersonnelState {
  [PEOPLE_LIST_NAME]: ReduxObservableListState<PeopleRecord>
  [PEOPLE_SELECTOR_LIST_NAME]: ReduxObservableListState<PeopleRecord, PeopleFilterOptions>
  [PEOPLE_SELECTOR_MODAL_NAME]: ModalStateOf<PeopleChoice>
}

declare module '~/state/root-state' {
  interface RootState {
    personnel: PersonnelState
  }
}

export const getState = ({ personnel }: RootState) => personnel
export const getPeopleList = (rootState: RootState) => getState(rootState).people
export const getPeopleSelectorList = (rootState: RootState) => getState(rootState).peopleSelector
export const getPeopleSelectorModal = (rootState: RootState) =>
  getState(rootState).peopleSelectorModal
