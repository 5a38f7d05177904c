/*
 * Joins all that the store keeps and does about requirements into one slice: the open items with
 * their router states, the lists, the dialogs and the requests that save answers. The parts are
 * built in the neighbouring modules and take effect through their place in this list. The parts
 * that follow answers stand beside the two requests for them.
 */
import { defineSlice, ownPart } from '~/state/define-slice'
import { TaskType } from '~/tasks/task-type'
import { assetReqFilesList, projectReqFilesList } from './file-lists'
import {
  onRefusedAnswers,
  onSavedAnswers,
  saveBeforeStatus,
  showTakenAnswers,
} from './follow-answers'
import {
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from './form-answers'
import { infoModal, infoModalEpics } from './info-modal'
import {
  assetFileRequirementReduxItem,
  assetFileRequirementRouterState,
  assetFormRequirementReduxItem,
  assetFormRequirementRouterState,
  projectFileRequirementReduxItem,
  projectFileRequirementRouterState,
  projectFormRequirementReduxItem,
  projectFormRequirementRouterState,
} from './items'
import { assetReqList, projectReqList, templateReqList } from './lists'
import {
  createFileDialogs,
  createFormDialogs,
  updateFileDialogs,
  updateFormDialogs,
} from './requirement-dialogs'
import { getInfoModal } from './selectors'

const { ASSET, PROJECT, TEMPLATE } = TaskType

/**
 * Most parts are listed as they are. The info dialog has a plain reducer, so ownPart ties it to
 * its selector, and its epics are spread in separately. The four dialog maps are flattened by kind
 * of task, which makes twelve entries; a further kind of task would have to be named in that
 * callback too.
 */
export const requirementsSlice = defineSlice('requirements', [
  assetFileRequirementReduxItem,
  assetFileRequirementRouterState,
  assetFormRequirementReduxItem,
  assetFormRequirementRouterState,
  assetReqFilesList.reduxList,
  assetReqList,
  projectFileRequirementReduxItem,
  projectFileRequirementRouterState,
  projectFormRequirementReduxItem,
  projectFormRequirementRouterState,
  projectReqFilesList.reduxList,
  projectReqList,
  templateReqList,
  ownPart(getInfoModal, infoModal),
  ...infoModalEpics.epics,
  ...[createFormDialogs, createFileDialogs, updateFormDialogs, updateFileDialogs].flatMap(
    (byTask) => [byTask[ASSET], byTask[PROJECT], byTask[TEMPLATE]],
  ),
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
  onSavedAnswers,
  showTakenAnswers,
  onRefusedAnswers,
  saveBeforeStatus,
])
