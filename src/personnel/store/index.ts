/*
 * Combines three lists of people and the selector modal into the one 'personnel' slice of the
 * store.
 */
import { defineSlice } from '~/state/define-slice'
import { organizationPeople } from './organization-people'
import { reduxList as people } from './people-list'
import { reduxList as peopleSelector } from './people-selector-list'
import { reactReduxModal as peopleSelectorModal } from './people-selector-modal'

export const personnelSlice = defineSlice('personnel', [
  people,
  organizationPeople.reduxList,
  peopleSelector,
  peopleSelectorModal,
])
