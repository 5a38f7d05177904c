import { logger } from '~/requirements/logger'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  CREATE_ASSET_FILE_PREFIX,
  CREATE_ASSET_FORM_PREFIX,
  CREATE_PROJECT_FILE_PREFIX,
  CREATE_PROJECT_FORM_PREFIX,
  CREATE_TEMPLATE_FILE_PREFIX,
  CREATE_TEMPLATE_FORM_PREFIX,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
  UPDATE_ASSET_FILE_PREFIX,
  UPDATE_ASSET_FORM_PREFIX,
  UPDATE_PROJECT_FILE_PREFIX,
  UPDATE_PROJECT_FORM_PREFIX,
  UPDATE_TEMPLATE_FILE_PREFIX,
  UPDATE_TEMPLATE_FORM_PREFIX,
} from '~/requirements/names'
import type { FileRequirement, FormRequirement } from '~/requirements/requirement-record'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
  type CreateModalConfig,
  type UpdateModalConfig,
} from '~/state/modals/request-modal-builders'
import { TaskType } from '~/tasks/task-type'
import {
  buildFileRequirement,
  buildFormRequirement,
  type FileRequirementChanges,
  type FormRequirementChanges,
} from './new-requirement'
import {
  getCreateAssetFileRequirement,
  getCreateAssetFormRequirement,
  getCreateProjectFileRequirement,
  getCreateProjectFormRequirement,
  getCreateTemplateFileRequirement,
  getCreateTemplateFormRequirement,
  getUpdateAssetFileRequirement,
  getUpdateAssetFormRequirement,
  getUpdateProjectFileRequirement,
  getUpdateProjectFormRequirement,
  getUpdateTemplateFileRequirement,
  getUpdateTemplateFormRequirement,
  type NewRequirementPlace,
} from './selectors'

type FilePlace = NewRequirementPlace<Partial<FileRequirement>>
type FormPlace = NewRequirementPlace<Partial<FormRequirement>>

const createFile = (
  taskType: TaskType,
  config: Pick<
    CreateModalConfig<FilePlace, FileRequirementChanges>,
    'prefix' | 'getState' | 'path'
  >,
) =>
  buildCreateRequestModal<FilePlace, FileRequirementChanges>({
    ...config,
    buildBody: buildFileRequirement(taskType),
    logger,
  })

const createForm = (
  taskType: TaskType,
  config: Pick<
    CreateModalConfig<FormPlace, FormRequirementChanges>,
    'prefix' | 'getState' | 'path'
  >,
) =>
  buildCreateRequestModal<FormPlace, FormRequirementChanges>({
    ...config,
    buildBody: buildFormRequirement(taskType),
    logger,
  })

type UpdateConfig<Model extends { id: string }, Changes> = Pick<
  UpdateModalConfig<{ model: Model }, Changes>,
  'prefix' | 'getState' | 'path'
>
const updateFile = (config: UpdateConfig<FileRequirement, FileRequirementChanges>) =>
  buildUpdateRequestModal<{ model: FileRequirement }, FileRequirementChanges>({ ...config, logger })
const updateForm = (config: UpdateConfig<FormRequirement, FormRequirementChanges>) =>
  buildUpdateRequestModal<{ model: FormRequirement }, FormRequirementChanges>({ ...config, logger })

// `components/requirement-dialogs` gives all of them their forms.

export const createFileDialogs = {
  [TaskType.PROJECT]: createFile(TaskType.PROJECT, {
    prefix: CREATE_PROJECT_FILE_PREFIX,
    getState: getCreateProjectFileRequirement,
    path: FILE_REQUIREMENT_COLLECTION,
  }),
  [TaskType.TEMPLATE]: createFile(TaskType.TEMPLATE, {
    prefix: CREATE_TEMPLATE_FILE_PREFIX,
    getState: getCreateTemplateFileRequirement,
    path: FILE_REQUIREMENT_COLLECTION,
  }),
  [TaskType.ASSET]: createFile(TaskType.ASSET, {
    prefix: CREATE_ASSET_FILE_PREFIX,
    getState: getCreateAssetFileRequirement,
    path: ASSET_FILE_REQUIREMENT_COLLECTION,
  }),
}

export const createFormDialogs = {
  [TaskType.PROJECT]: createForm(TaskType.PROJECT, {
    prefix: CREATE_PROJECT_FORM_PREFIX,
    getState: getCreateProjectFormRequirement,
    path: FORM_REQUIREMENT_COLLECTION,
  }),
  [TaskType.TEMPLATE]: createForm(TaskType.TEMPLATE, {
    prefix: CREATE_TEMPLATE_FORM_PREFIX,
    getState: getCreateTemplateFormRequirement,
    path: FORM_REQUIREMENT_COLLECTION,
  }),
  [TaskType.ASSET]: createForm(TaskType.ASSET, {
    prefix: CREATE_ASSET_FORM_PREFIX,
    getState: getCreateAssetFormRequirement,
    path: ASSET_FORM_REQUIREMENT_COLLECTION,
  }),
}

export const updateFileDialogs = {
  [TaskType.PROJECT]: updateFile({
    prefix: UPDATE_PROJECT_FILE_PREFIX,
    getState: getUpdateProjectFileRequirement,
    path: FILE_REQUIREMENT_COLLECTION,
  }),
  [TaskType.TEMPLATE]: updateFile({
    prefix: UPDATE_TEMPLATE_FILE_PREFIX,
    getState: getUpdateTemplateFileRequirement,
    path: FILE_REQUIREMENT_COLLECTION,
  }),
  [TaskType.ASSET]: updateFile({
    prefix: UPDATE_ASSET_FILE_PREFIX,
    getState: getUpdateAssetFileRequirement,
    path: ASSET_FILE_REQUIREMENT_COLLECTION,
  }),
}

export const updateFormDialogs = {
  [TaskType.PROJECT]: updateForm({
    prefix: UPDATE_PROJECT_FORM_PREFIX,
    getState: getUpdateProjectFormRequirement,
    path: FORM_REQUIREMENT_COLLECTION,
  }),
  [TaskType.TEMPLATE]: updateForm({
    prefix: UPDATE_TEMPLATE_FORM_PREFIX,
    getState: getUpdateTemplateFormRequirement,
    path: FORM_REQUIREMENT_COLLECTION,
  }),
  [TaskType.ASSET]: updateForm({
    prefix: UPDATE_ASSET_FORM_PREFIX,
    getState: getUpdateAssetFormRequirement,
    path: ASSET_FORM_REQUIREMENT_COLLECTION,
  }),
}

export const createProjectFileRequirementRequestModal =
  createFileDialogs[TaskType.PROJECT].requestModal
export const createTemplateFileRequirementRequestModal =
  createFileDialogs[TaskType.TEMPLATE].requestModal
export const createAssetFileRequirementRequestModal = createFileDialogs[TaskType.ASSET].requestModal
export const createProjectFormRequirementRequestModal =
  createFormDialogs[TaskType.PROJECT].requestModal
export const createTemplateFormRequirementRequestModal =
  createFormDialogs[TaskType.TEMPLATE].requestModal
export const createAssetFormRequirementRequestModal = createFormDialogs[TaskType.ASSET].requestModal
export const updateProjectFileRequirementRequestModal =
  updateFileDialogs[TaskType.PROJECT].requestModal
export const updateTemplateFileRequirementRequestModal =
  updateFileDialogs[TaskType.TEMPLATE].requestModal
export const updateAssetFileRequirementRequestModal = updateFileDialogs[TaskType.ASSET].requestModal
export const updateProjectFormRequirementRequestModal =
  updateFormDialogs[TaskType.PROJECT].requestModal
export const updateTemplateFormRequirementRequestModal =
  updateFormDialogs[TaskType.TEMPLATE].requestModal
export const updateAssetFormRequirementRequestModal = updateFormDialogs[TaskType.ASSET].requestModal
