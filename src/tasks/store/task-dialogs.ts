import { getId } from '~/core-utilities/links'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
  type CreateModalConfig,
  type UpdateModalConfig,
} from '~/state/modals/request-modal-builders'
import { logger } from '~/tasks/logger'
import {
  ASSET_TASK_COLLECTION,
  CREATE_ASSET_TASK_PREFIX,
  CREATE_PROJECT_TASK_PREFIX,
  CREATE_TEMPLATE_TASK_PREFIX,
  TASK_COLLECTION,
  UPDATE_ASSET_TASK_PREFIX,
  UPDATE_PROJECT_TASK_PREFIX,
  UPDATE_TEMPLATE_TASK_PREFIX,
} from '~/tasks/names'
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
interface TaskChanges {
  name?: string
  description?: string
  milestone?: MilestoneRecord | null
  isPrivate?: boolean
}

type CreateConfig = CreateModalConfig<NewTaskPlace, TaskChanges>
type UpdateConfig = UpdateModalConfig<{ model: TaskRecord }, TaskChanges>

/** A milestone that was picked goes before the one that the form began with. */
function buildNewTask({ milestone, ...task }: TaskChanges, place: NewTaskPlace) {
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
  config: Pick<CreateConfig, 'prefix' | 'getState' | 'path' | 'buildBody'>,
) => buildCreateRequestModal<NewTaskPlace, TaskChanges>({ ...config, logger })

const makeUpdateModal = (config: Pick<UpdateConfig, 'prefix' | 'getState' | 'path'>) =>
  buildUpdateRequestModal<{ model: TaskRecord }, TaskChanges>({ ...config, logger })

// `components/task-dialogs` gives all of them their forms.

export const createTaskDialogs = {
  [TaskType.PROJECT]: makeCreateModal({
    prefix: CREATE_PROJECT_TASK_PREFIX,
    getState: getCreateProjectTask,
    path: TASK_COLLECTION,
    buildBody: (task, place) => ({ ...buildNewTask(task, place), assetSpecific: false }),
  }),
  /** The assets that the project has already get the task too. */
  [TaskType.TEMPLATE]: makeCreateModal({
    prefix: CREATE_TEMPLATE_TASK_PREFIX,
    getState: getCreateTemplateTask,
    path: TASK_COLLECTION,
    buildBody: (task, place) => ({
      ...buildNewTask(task, place),
      assetSpecific: true,
      templateOptions: { addToExisting: true },
    }),
  }),
  [TaskType.ASSET]: makeCreateModal({
    prefix: CREATE_ASSET_TASK_PREFIX,
    getState: getCreateAssetTask,
    path: ASSET_TASK_COLLECTION,
    buildBody: (task, place) => ({
      ...buildNewTask(task, place),
      assetProjectId: place.assetProjectId,
    }),
  }),
}

export const updateTaskDialogs = {
  [TaskType.PROJECT]: makeUpdateModal({
    prefix: UPDATE_PROJECT_TASK_PREFIX,
    getState: getUpdateProjectTask,
    path: TASK_COLLECTION,
  }),
  [TaskType.TEMPLATE]: makeUpdateModal({
    prefix: UPDATE_TEMPLATE_TASK_PREFIX,
    getState: getUpdateTemplateTask,
    path: TASK_COLLECTION,
  }),
  [TaskType.ASSET]: makeUpdateModal({
    prefix: UPDATE_ASSET_TASK_PREFIX,
    getState: getUpdateAssetTask,
    path: ASSET_TASK_COLLECTION,
  }),
}

export const createProjectTaskRequestModal = createTaskDialogs[TaskType.PROJECT].requestModal
export const createTemplateTaskRequestModal = createTaskDialogs[TaskType.TEMPLATE].requestModal
export const createAssetTaskRequestModal = createTaskDialogs[TaskType.ASSET].requestModal
export const updateProjectTaskRequestModal = updateTaskDialogs[TaskType.PROJECT].requestModal
export const updateTemplateTaskRequestModal = updateTaskDialogs[TaskType.TEMPLATE].requestModal
export const updateAssetTaskRequestModal = updateTaskDialogs[TaskType.ASSET].requestModal

/** What opens the dialog that edits a task of the kind. */
export const getEditTaskAction = (taskType: TaskType) =>
  updateTaskDialogs[taskType].requestModal.actions.showModal
