import type {
  FileRequirement,
  FormRequirement,
  FulfillmentRecord,
  RequirementRecord,
} from '~/requirements/requirement-record'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { StatusFilter } from '~/tasks/remove-by-status'
import type { AnswerDrafts } from './answer-drafts'
import type { InfoModalState } from './info-modal'

/** Where a new requirement belongs, and what its form begins with. */
export interface NewRequirementPlace<Model> {
  projectId: string
  /** Of an asset's task: the template's task that it was made from, if there is one. */
  taskId: string | null
  assetTaskId?: string
  model?: Model
}

type CreateState<Model> = RequestModalState<NewRequirementPlace<Partial<Model>>>
type UpdateState<Model> = RequestModalState<{ model: Model }>
export type RequirementListState = ReduxObservableListState<RequirementRecord, StatusFilter>
type FilesState = ReduxObservableListState<FulfillmentRecord>

export interface RequirementsState {
  assetFileRequirement: ReduxObservableItemState<FileRequirement>
  projectFileRequirement: ReduxObservableItemState<FileRequirement>
  assetFormRequirement: ReduxObservableItemState<FormRequirement>
  projectFormRequirement: ReduxObservableItemState<FormRequirement>
  assetRequirements: RequirementListState
  projectRequirements: RequirementListState
  templateRequirements: RequirementListState
  assetRequirementFiles: FilesState
  projectRequirementsFiles: FilesState
  createAssetFileRequirement: CreateState<FileRequirement>
  createProjectFileRequirement: CreateState<FileRequirement>
  createTemplateFileRequirement: CreateState<FileRequirement>
  createAssetFormRequirement: CreateState<FormRequirement>
  createProjectFormRequirement: CreateState<FormRequirement>
  createTemplateFormRequirement: CreateState<FormRequirement>
  updateAssetFileRequirement: UpdateState<FileRequirement>
  updateProjectFileRequirement: UpdateState<FileRequirement>
  updateTemplateFileRequirement: UpdateState<FileRequirement>
  updateAssetFormRequirement: UpdateState<FormRequirement>
  updateProjectFormRequirement: UpdateState<FormRequirement>
  updateTemplateFormRequirement: UpdateState<FormRequirement>
  updateAssetFormReqResponse: ReduxRequestState
  updateProjectFormReqResponse: ReduxRequestState
  answerDrafts: AnswerDrafts
  requirementsInfoModal: InfoModalState
}

declare module '~/state/root-state' {
  interface RootState {
    requirements: RequirementsState
  }
}

export const getState = ({ requirements }: RootState) => requirements

const select =
  <Name extends keyof RequirementsState>(name: Name) =>
  (rootState: RootState) =>
    getState(rootState)[name]

/** The requirement on the screen, by its kind. */
export const getAssetFileRequirement = select('assetFileRequirement')
export const getProjectFileRequirement = select('projectFileRequirement')
export const getAssetFormRequirement = select('assetFormRequirement')
export const getProjectFormRequirement = select('projectFormRequirement')

/** What the task on the screen asks for. */
export const getAssetRequirementList = select('assetRequirements')
export const getProjectRequirementList = select('projectRequirements')
export const getTemplateRequirementList = select('templateRequirements')
/** What was handed in for the file requirement on the screen. */
export const getAssetRequirementFilesList = select('assetRequirementFiles')
export const getProjectRequirementFilesList = select('projectRequirementsFiles')

export const getCreateAssetFileRequirement = select('createAssetFileRequirement')
export const getCreateProjectFileRequirement = select('createProjectFileRequirement')
export const getCreateTemplateFileRequirement = select('createTemplateFileRequirement')
export const getCreateAssetFormRequirement = select('createAssetFormRequirement')
export const getCreateProjectFormRequirement = select('createProjectFormRequirement')
export const getCreateTemplateFormRequirement = select('createTemplateFormRequirement')
export const getUpdateAssetFileRequirement = select('updateAssetFileRequirement')
export const getUpdateProjectFileRequirement = select('updateProjectFileRequirement')
export const getUpdateTemplateFileRequirement = select('updateTemplateFileRequirement')
export const getUpdateAssetFormRequirement = select('updateAssetFormRequirement')
export const getUpdateProjectFormRequirement = select('updateProjectFormRequirement')
export const getUpdateTemplateFormRequirement = select('updateTemplateFormRequirement')

/** The saving of a form's answers. */
export const updateAssetFormReqResponse = select('updateAssetFormReqResponse')
export const updateProjectFormReqResponse = select('updateProjectFormReqResponse')

/** Answers that were entered and not saved yet, by the id of their form response. */
export const getAnswerDrafts = select('answerDrafts')

export const getInfoModal = select('requirementsInfoModal')
