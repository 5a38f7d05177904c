/*
 * Gives typed access to the requirements slice of the store. A selector is made by handing a key
 * of the slice to part, and takes the whole root state when it is called. The type argument states
 * what lies under that key. Lists can also be reached by task type through REQUIREMENT_LISTS,
 * which findRequirement uses to look up a single record by its id.
 */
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
import { partsOf } from '~/state/slice-parts'
import type { StatusFilter } from '~/tasks/remove-by-status'
import { TaskType } from '~/tasks/task-type'
import type { InfoModalState } from './info-modal'

/** Where a new requirement belongs, and what its form begins with. */
export interface NewRequirementPlace<Model> {
  projectId: string
  /** Of an asset's task: the template's task that it was made from, if there is one. */
  taskId: string | null
  assetTaskId?: string
  /**
   * Optional, and partial in NewFile and NewForm, so a form may begin empty or with just some
   * fields filled in.
   */
  model?: Model
}

export type RequirementListState = ReduxObservableListState<RequirementRecord, StatusFilter>
export type NewFile = RequestModalState<NewRequirementPlace<Partial<FileRequirement>>>
export type NewForm = RequestModalState<NewRequirementPlace<Partial<FormRequirement>>>
/**
 * Editing needs the whole record, where creating needs a place and at most some first values.
 */
export type EditedFile = RequestModalState<{ model: FileRequirement }>
export type EditedForm = RequestModalState<{ model: FormRequirement }>
type FileState = ReduxObservableItemState<FileRequirement>
type FormState = ReduxObservableItemState<FormRequirement>
type FilesState = ReduxObservableListState<FulfillmentRecord>

/**
 * Declaration merging adds this key to the RootState of the other module. As the slice is typed as
 * a bare object, its parts can't be read from it directly without a cast.
 */
declare module '~/state/root-state' {
  interface RootState {
    requirements: object
  }
}

export const getState = ({ requirements }: RootState) => requirements

/**
 * The keys given to part have to match those of the slice letter by letter: the type object lists
 * none, so it can't reveal a misspelt one.
 */
const part = partsOf(getState)

/** The requirement on the screen, by its kind. */
export const getAssetFileRequirement = part<FileState>('assetFileRequirement')
export const getProjectFileRequirement = part<FileState>('projectFileRequirement')
export const getAssetFormRequirement = part<FormState>('assetFormRequirement')
export const getProjectFormRequirement = part<FormState>('projectFormRequirement')

/** What the task on the screen asks for. */
export const getAssetRequirementList = part<RequirementListState>('assetRequirements')
export const getProjectRequirementList = part<RequirementListState>('projectRequirements')
export const getTemplateRequirementList = part<RequirementListState>('templateRequirements')
/**
 * findRequirement calls what it finds here without a check, so a further task type needs its own
 * row.
 */
export const REQUIREMENT_LISTS = {
  [TaskType.PROJECT]: getProjectRequirementList,
  [TaskType.TEMPLATE]: getTemplateRequirementList,
  [TaskType.ASSET]: getAssetRequirementList,
}
/** From the page of the task that was shown last. */
export const findRequirement = (taskType: TaskType) => (state: RootState, id: string) =>
  REQUIREMENT_LISTS[taskType](state).list[id]

/** What was handed in for the file requirement on the screen. */
export const getAssetRequirementFilesList = part<FilesState>('assetRequirementFiles')
/**
 * This key has an "s" after "Requirement" that the asset's key lacks. Making the two alike here
 * alone would read a different key of the slice.
 */
export const getProjectRequirementFilesList = part<FilesState>('projectRequirementsFiles')

export const getCreateAssetFileRequirement = part<NewFile>('createAssetFileRequirement')
export const getCreateProjectFileRequirement = part<NewFile>('createProjectFileRequirement')
export const getCreateTemplateFileRequirement = part<NewFile>('createTemplateFileRequirement')
export const getCreateAssetFormRequirement = part<NewForm>('createAssetFormRequirement')
export const getCreateProjectFormRequirement = part<NewForm>('createProjectFormRequirement')
export const getCreateTemplateFormRequirement = part<NewForm>('createTemplateFormRequirement')
export const getUpdateAssetFileRequirement = part<EditedFile>('updateAssetFileRequirement')
export const getUpdateProjectFileRequirement = part<EditedFile>('updateProjectFileRequirement')
export const getUpdateTemplateFileRequirement = part<EditedFile>('updateTemplateFileRequirement')
export const getUpdateAssetFormRequirement = part<EditedForm>('updateAssetFormRequirement')
export const getUpdateProjectFormRequirement = part<EditedForm>('updateProjectFormRequirement')
export const getUpdateTemplateFormRequirement = part<EditedForm>('updateTemplateFormRequirement')

/** The saving of a form's answers. */
export const updateAssetFormReqResponse = part<ReduxRequestState>('updateAssetFormReqResponse')
/**
 * A selector like the others, in spite of its verb: calling it reads the state of the request and
 * sends nothing.
 */
export const updateProjectFormReqResponse = part<ReduxRequestState>('updateProjectFormReqResponse')

export const getInfoModal = part<InfoModalState>('requirementsInfoModal')
