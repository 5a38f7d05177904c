/*
 * Makes the dialogs that create and edit tasks, and finds them by the kind of task. Two factories
 * give each dialog its place in the state, its collection and a form that is loaded late. For a
 * new task the form's changes are joined with the place that the dialog was opened for, and then
 * with the fields that its kind needs.
 */
import { getId } from '~/core-utilities/links'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import type { PartSelector } from '~/state/slice-parts'
import { logger } from '~/tasks/logger'
import { getTaskCollection } from '~/tasks/names'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import {
  getCreateAssetTask,
  getCreateProjectTask,
  getCreateTemplateTask,
  getUpdateAssetTask,
  getUpdateProjectTask,
  getUpdateTemplateTask,
  type NewTaskPlace,
} from './selectors'

/** What the form hands over: changed fields only. Null is no milestone. */
interface TaskChanges extends Partial<Omit<TaskRecord, 'milestone'>> {
  /**
   * Undefined means that the form has not touched the milestone, null that there is to be none.
   */
  milestone?: MilestoneRecord | null
}

/**
 * Imported on demand, so the forms load when a dialog needs them. Later calls get the same module
 * again.
 */
const loadForms = async () => (await import('~/tasks/components/task-dialogs')).TASK_FORMS

/** A milestone that was picked goes before the one that the form began with. */
function buildNewTask({ milestone, ...task }: TaskChanges, place: NewTaskPlace) {
  // If the form began with milestone m1, an untouched field sends m1 and a picked m2 sends m2. The
  // check is for undefined alone, because with ?? a null from the form would bring m1 back. As
  // only changed fields arrive, a missing isPrivate becomes false.
  const { orgId, projectId, model } = place
  return {
    ...task,
    isPrivate: Boolean(task.isPrivate),
    orgId,
    projectId,
    milestoneId: getId(milestone === undefined ? model?.milestone : milestone) ?? null,
  }
}

const makeCreateModal = (
  taskType: TaskType,
  place: PartSelector<RequestModalState<NewTaskPlace>>,
  getOwn: (place: NewTaskPlace) => object,
) =>
  buildCreateRequestModal<NewTaskPlace, TaskChanges>({
    ...place,
    path: getTaskCollection(taskType),
    // The fields of the kind come last, so they win over anything of the same name from the form.
    buildBody: (task, shown) => ({ ...buildNewTask(task, shown), ...getOwn(shown) }),
    loadComponent: async () => (await loadForms())[taskType].New,
    logger,
  }).requestModal

/**
 * Unlike its counterpart for new tasks, it passes no buildBody, so the changes are not reshaped
 * here.
 */
const makeUpdateModal = (
  taskType: TaskType,
  place: PartSelector<RequestModalState<{ model: TaskRecord }>>,
) =>
  buildUpdateRequestModal<{ model: TaskRecord }, TaskChanges>({
    ...place,
    path: getTaskCollection(taskType),
    loadComponent: async () => (await loadForms())[taskType].Edited,
    logger,
  }).requestModal

/**
 * The body says assetSpecific: false here and true for a template's task.
 */
export const createProjectTaskRequestModal = makeCreateModal(
  TaskType.PROJECT,
  getCreateProjectTask,
  () => ({ assetSpecific: false }),
)
/** The assets that the project has already get the task too. */
export const createTemplateTaskRequestModal = makeCreateModal(
  TaskType.TEMPLATE,
  getCreateTemplateTask,
  () => ({ assetSpecific: true, templateOptions: { addToExisting: true } }),
)
/**
 * The type leaves assetProjectId optional, so whoever opens this dialog has to put it into the
 * place.
 */
export const createAssetTaskRequestModal = makeCreateModal(
  TaskType.ASSET,
  getCreateAssetTask,
  ({ assetProjectId }) => ({ assetProjectId }),
)
export const updateProjectTaskRequestModal = makeUpdateModal(TaskType.PROJECT, getUpdateProjectTask)
export const updateTemplateTaskRequestModal = makeUpdateModal(
  TaskType.TEMPLATE,
  getUpdateTemplateTask,
)
export const updateAssetTaskRequestModal = makeUpdateModal(TaskType.ASSET, getUpdateAssetTask)

export const createTaskDialogs = {
  [TaskType.PROJECT]: createProjectTaskRequestModal,
  [TaskType.TEMPLATE]: createTemplateTaskRequestModal,
  [TaskType.ASSET]: createAssetTaskRequestModal,
}
export const updateTaskDialogs = {
  [TaskType.PROJECT]: updateProjectTaskRequestModal,
  [TaskType.TEMPLATE]: updateTemplateTaskRequestModal,
  [TaskType.ASSET]: updateAssetTaskRequestModal,
}

/** What opens the dialog that edits a task of the kind. */
export const getEditTaskAction = (taskType: TaskType) =>
  updateTaskDialogs[taskType].actions.showModal
