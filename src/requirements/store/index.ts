import { combineSlices } from '~/state/slices'
import { TaskType } from '~/tasks/task-type'
import { answerDrafts } from './answer-drafts'
import { assetReqFilesList, projectReqFilesList } from './file-lists'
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
import type { RequirementsState } from './selectors'

const { PROJECT, TEMPLATE, ASSET } = TaskType

export const requirements = combineSlices<RequirementsState>({
  assetFileRequirement: assetFileRequirementReduxItem.reducers.reducer,
  projectFileRequirement: projectFileRequirementReduxItem.reducers.reducer,
  assetFormRequirement: assetFormRequirementReduxItem.reducers.reducer,
  projectFormRequirement: projectFormRequirementReduxItem.reducers.reducer,
  assetRequirements: assetReqList.reducers.reducer,
  projectRequirements: projectReqList.reducers.reducer,
  templateRequirements: templateReqList.reducers.reducer,
  assetRequirementFiles: assetReqFilesList.reduxList.reducers.reducer,
  projectRequirementsFiles: projectReqFilesList.reduxList.reducers.reducer,
  createAssetFileRequirement: createFileDialogs[ASSET].requestModal.reducers.reducer,
  createProjectFileRequirement: createFileDialogs[PROJECT].requestModal.reducers.reducer,
  createTemplateFileRequirement: createFileDialogs[TEMPLATE].requestModal.reducers.reducer,
  createAssetFormRequirement: createFormDialogs[ASSET].requestModal.reducers.reducer,
  createProjectFormRequirement: createFormDialogs[PROJECT].requestModal.reducers.reducer,
  createTemplateFormRequirement: createFormDialogs[TEMPLATE].requestModal.reducers.reducer,
  updateAssetFileRequirement: updateFileDialogs[ASSET].requestModal.reducers.reducer,
  updateProjectFileRequirement: updateFileDialogs[PROJECT].requestModal.reducers.reducer,
  updateTemplateFileRequirement: updateFileDialogs[TEMPLATE].requestModal.reducers.reducer,
  updateAssetFormRequirement: updateFormDialogs[ASSET].requestModal.reducers.reducer,
  updateProjectFormRequirement: updateFormDialogs[PROJECT].requestModal.reducers.reducer,
  updateTemplateFormRequirement: updateFormDialogs[TEMPLATE].requestModal.reducers.reducer,
  updateAssetFormReqResponse: updateAssetFormReqResponseReduxRequest.reducers.reducer,
  updateProjectFormReqResponse: updateProjectFormReqResponseReduxRequest.reducers.reducer,
  answerDrafts,
  requirementsInfoModal: infoModal,
})

const dialogs = [
  createFormDialogs,
  createFileDialogs,
  updateFormDialogs,
  updateFileDialogs,
].flatMap((byTask) => [byTask[ASSET], byTask[PROJECT], byTask[TEMPLATE]])

export const epics = [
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
  { epics: infoModalEpics },
  ...dialogs.map(({ requestModal }) => requestModal),
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
].flatMap((machine) => machine.epics.epics)

export const deleteErrors = [assetReqList, projectReqList, templateReqList].map(
  ({ actions }) => actions.deleteItemError,
)
