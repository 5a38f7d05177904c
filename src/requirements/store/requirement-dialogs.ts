/*
 * Builds the dialogs that create and edit file and form requirements, one for each kind of task.
 * Four small builders join a place in the state, the collection's path and a lazily loaded view;
 * the maps then call them for projects, templates and assets. Creating also needs a function that
 * builds the request's body, which editing does without. The slice takes the maps, and the named
 * exports at the end point to the same dialogs.
 */
import { logger } from '~/requirements/logger'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FileRequirement, FormRequirement } from '~/requirements/requirement-record'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import type { PartSelector } from '~/state/slice-parts'
import { TaskType } from '~/tasks/task-type'
import {
  buildFileRequirement,
  buildFormRequirement,
  type FileRequirementChanges,
  type FormRequirementChanges,
} from './new-requirement'
import {
  type EditedFile,
  type EditedForm,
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
  type NewFile,
  type NewForm,
  type NewRequirementPlace,
} from './selectors'

/**
 * Only assets have a collection of their own. Templates share that of projects, and the body of
 * the request tells the two apart.
 */
const fileCollectionOf = (taskType: TaskType) =>
  taskType === TaskType.ASSET ? ASSET_FILE_REQUIREMENT_COLLECTION : FILE_REQUIREMENT_COLLECTION
/**
 * The same split as for files: a form for a template goes to the path that projects use.
 */
const formCollectionOf = (taskType: TaskType) =>
  taskType === TaskType.ASSET ? ASSET_FORM_REQUIREMENT_COLLECTION : FORM_REQUIREMENT_COLLECTION

/**
 * All four views live in one module. It is fetched when the first dialog asks for it, and later
 * imports get the module that is already loaded.
 */
const loadForms = () => import('~/requirements/components/requirement-dialogs')

/**
 * The place supplies the selector and its options, and the task type settles both the path and the
 * extra fields of the body. The two must agree: an asset's body carries assetTaskId and belongs in
 * the asset collection.
 */
const createFile = (taskType: TaskType, place: PartSelector<NewFile>) =>
  buildCreateRequestModal<NewRequirementPlace<Partial<FileRequirement>>, FileRequirementChanges>({
    ...place,
    path: fileCollectionOf(taskType),
    buildBody: buildFileRequirement(taskType),
    // The import gives the whole module, so the one view that this dialog needs is picked from it.
    loadComponent: async () => (await loadForms()).NewFileRequirement,
    logger,
  }).requestModal

/**
 * Works as for files, but the body names the chosen form by its id instead of carrying the form
 * itself.
 */
const createForm = (taskType: TaskType, place: PartSelector<NewForm>) =>
  buildCreateRequestModal<NewRequirementPlace<Partial<FormRequirement>>, FormRequirementChanges>({
    ...place,
    path: formCollectionOf(taskType),
    buildBody: buildFormRequirement(taskType),
    loadComponent: async () => (await loadForms()).NewFormRequirement,
    logger,
  }).requestModal

/**
 * No body builder is passed here: an existing requirement already has its task and project, so
 * those needn't be added again.
 */
const updateFile = (taskType: TaskType, place: PartSelector<EditedFile>) =>
  buildUpdateRequestModal<{ model: FileRequirement }, FileRequirementChanges>({
    ...place,
    path: fileCollectionOf(taskType),
    loadComponent: async () => (await loadForms()).EditedFileRequirement,
    logger,
  }).requestModal

/**
 * The model is a whole requirement here, not a partial one as when creating, since there is a
 * record to edit.
 */
const updateForm = (taskType: TaskType, place: PartSelector<EditedForm>) =>
  buildUpdateRequestModal<{ model: FormRequirement }, FormRequirementChanges>({
    ...place,
    path: formCollectionOf(taskType),
    loadComponent: async () => (await loadForms()).EditedFormRequirement,
    logger,
  }).requestModal

/**
 * Keyed by task type, so that callers who know only the type can look a dialog up. The type is
 * given twice in each row, as key and as argument, and has to match the selector beside it.
 */
export const createFileDialogs = {
  [TaskType.PROJECT]: createFile(TaskType.PROJECT, getCreateProjectFileRequirement),
  [TaskType.TEMPLATE]: createFile(TaskType.TEMPLATE, getCreateTemplateFileRequirement),
  [TaskType.ASSET]: createFile(TaskType.ASSET, getCreateAssetFileRequirement),
}

/**
 * Each entry has its own selector, so the state of one kind's dialog is kept apart from that of
 * the others.
 */
export const createFormDialogs = {
  [TaskType.PROJECT]: createForm(TaskType.PROJECT, getCreateProjectFormRequirement),
  [TaskType.TEMPLATE]: createForm(TaskType.TEMPLATE, getCreateTemplateFormRequirement),
  [TaskType.ASSET]: createForm(TaskType.ASSET, getCreateAssetFormRequirement),
}

/**
 * Project and template edits go to the same path, yet they remain two dialogs with separate state.
 */
export const updateFileDialogs = {
  [TaskType.PROJECT]: updateFile(TaskType.PROJECT, getUpdateProjectFileRequirement),
  [TaskType.TEMPLATE]: updateFile(TaskType.TEMPLATE, getUpdateTemplateFileRequirement),
  [TaskType.ASSET]: updateFile(TaskType.ASSET, getUpdateAssetFileRequirement),
}

export const updateFormDialogs = {
  [TaskType.PROJECT]: updateForm(TaskType.PROJECT, getUpdateProjectFormRequirement),
  [TaskType.TEMPLATE]: updateForm(TaskType.TEMPLATE, getUpdateTemplateFormRequirement),
  [TaskType.ASSET]: updateForm(TaskType.ASSET, getUpdateAssetFormRequirement),
}

/**
 * Names for callers that deal with one fixed kind of task. They are the very objects in the maps,
 * not second dialogs, so the slice needn't list them again.
 */
export const createProjectFileRequirementRequestModal = createFileDialogs[TaskType.PROJECT]
export const createTemplateFileRequirementRequestModal = createFileDialogs[TaskType.TEMPLATE]
export const createAssetFileRequirementRequestModal = createFileDialogs[TaskType.ASSET]
export const createProjectFormRequirementRequestModal = createFormDialogs[TaskType.PROJECT]
export const createTemplateFormRequirementRequestModal = createFormDialogs[TaskType.TEMPLATE]
export const createAssetFormRequirementRequestModal = createFormDialogs[TaskType.ASSET]
export const updateProjectFileRequirementRequestModal = updateFileDialogs[TaskType.PROJECT]
export const updateTemplateFileRequirementRequestModal = updateFileDialogs[TaskType.TEMPLATE]
export const updateAssetFileRequirementRequestModal = updateFileDialogs[TaskType.ASSET]
export const updateProjectFormRequirementRequestModal = updateFormDialogs[TaskType.PROJECT]
export const updateTemplateFormRequirementRequestModal = updateFormDialogs[TaskType.TEMPLATE]
export const updateAssetFormRequirementRequestModal = updateFormDialogs[TaskType.ASSET]
