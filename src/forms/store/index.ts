/*
 * Joins the forms' list, request, export, draft reducer and epics into the slice that the
 * selectors read under "forms". The reducer of the drafts is a plain function, so ownPart ties it
 * to its selector's place.
 */
import { defineSlice, ownPart } from '~/state/define-slice'
import { answerDrafts } from './answer-drafts'
import { endInAllTabs } from './ended-answers'
import { formResponseRequirementExports } from './form-export'
import { reduxList } from './forms-list'
import { findLostAnswers, tellLostAnswers } from './lost-answers'
import { getAnswerDrafts } from './selectors'
import { onSendAnswers } from './send-answers'
import { updateSingleResponseReduxRequest } from './update-response'

export const formsSlice = defineSlice('forms', [
  reduxList,
  updateSingleResponseReduxRequest,
  formResponseRequirementExports,
  ownPart(getAnswerDrafts, answerDrafts),
  endInAllTabs,
  onSendAnswers,
  findLostAnswers,
  tellLostAnswers,
])
