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
  createAssetFileRequirementRequestModal,
  createAssetFormRequirementRequestModal,
  createFileDialogs,
  createFormDialogs,
  createProjectFileRequirementRequestModal,
  createProjectFormRequirementRequestModal,
  createTemplateFileRequirementRequestModal,
  createTemplateFormRequirementRequestModal,
  updateAssetFileRequirementRequestModal,
  updateAssetFormRequirementRequestModal,
  updateFileDialogs,
  updateFormDialogs,
  updateProjectFileRequirementRequestModal,
  updateProjectFormRequirementRequestModal,
  updateTemplateFileRequirementRequestModal,
  updateTemplateFormRequirementRequestModal,
} from './requirement-dialogs'
import type { RequirementsState } from './selectors'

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
  createAssetFileRequirement: createAssetFileRequirementRequestModal.reducers.reducer,
  createProjectFileRequirement: createProjectFileRequirementRequestModal.reducers.reducer,
  createTemplateFileRequirement: createTemplateFileRequirementRequestModal.reducers.reducer,
  createAssetFormRequirement: createAssetFormRequirementRequestModal.reducers.reducer,
  createProjectFormRequirement: createProjectFormRequirementRequestModal.reducers.reducer,
  createTemplateFormRequirement: createTemplateFormRequirementRequestModal.reducers.reducer,
  updateAssetFileRequirement: updateAssetFileRequirementRequestModal.reducers.reducer,
  updateProjectFileRequirement: updateProjectFileRequirementRequestModal.reducers.reducer,
  updateTemplateFileRequirement: updateTemplateFileRequirementRequestModal.reducers.reducer,
  updateAssetFormRequirement: updateAssetFormRequirementRequestModal.reducers.reducer,
  updateProjectFormRequirement: updateProjectFormRequirementRequestModal.reducers.reducer,
  updateTemplateFormRequirement: updateTemplateFormRequirementRequestModal.reducers.reducer,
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
].flatMap((byTask) => [byTask[TaskType.ASSET], byTask[TaskType.PROJECT], byTask[TaskType.TEMPLATE]])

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
