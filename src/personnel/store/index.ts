import {
  PEOPLE_LIST_NAME,
  PEOPLE_SELECTOR_LIST_NAME,
  PEOPLE_SELECTOR_MODAL_NAME,
} from '~/personnel/names'
import { combineSlices } from '~/state/slices'
import { reduxList as people } from './people-list'
import { reduxList as peopleSelector } from './people-selector-list'
import { reactReduxModal as peopleSelectorModal } from './people-selector-modal'
import type { PersonnelState } from './selectors'

export const personnel = combineSlices<PersonnelState>({
  [PEOPLE_LIST_NAME]: people.reducers.reducer,
  [PEOPLE_SELECTOR_LIST_NAME]: peopleSelector.reducers.reducer,
  [PEOPLE_SELECTOR_MODAL_NAME]: peopleSelectorModal.reducers.reducer,
})

export const epics = [people, peopleSelector, peopleSelectorModal].flatMap(
  ({ epics }) => epics.epics,
)

/** The member is told when a contact or a team cannot be deleted. */
export const deleteErrors = [people.actions.deleteItemError]
