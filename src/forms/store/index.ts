import {
  FORM_EXPORT_REQ_NAME,
  FORM_LIST_NAME,
  UPDATE_SINGLE_FORM_RESPONSE_NAME,
} from '~/forms/names'
import { combineSlices } from '~/state/slices'
import { formResponseRequirementExports } from './form-export'
import { formsListActions, reduxList } from './forms-list'
import type { FormsState } from './selectors'
import { updateSingleResponseReduxRequest } from './update-response'

export const forms = combineSlices<FormsState>({
  [FORM_LIST_NAME]: reduxList.reducers.reducer,
  [UPDATE_SINGLE_FORM_RESPONSE_NAME]: updateSingleResponseReduxRequest.reducers.reducer,
  [FORM_EXPORT_REQ_NAME]: formResponseRequirementExports.reducers.reducer,
})

export const epics = [
  ...reduxList.epics.epics,
  ...updateSingleResponseReduxRequest.epics.epics,
  ...formResponseRequirementExports.epics.epics,
]

export const deleteErrors = [formsListActions.deleteItemError]
