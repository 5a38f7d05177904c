import { defineSlice } from '~/state/define-slice'
import { formResponseRequirementExports } from './form-export'
import { reduxList } from './forms-list'
import { updateSingleResponseReduxRequest } from './update-response'

export const formsSlice = defineSlice('forms', [
  reduxList,
  updateSingleResponseReduxRequest,
  formResponseRequirementExports,
])
