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
export interface TaskChanges {
  name?: string
  description?: string
  milestone?: MilestoneRecord | null
  isPrivate?: boolean
}

type CreateConfig = CreateModalConfig<NewTaskPlace, TaskChanges>
type UpdateConfig = UpdateModalConfig<{ model: TaskRecord }, TaskChanges>

/** A milestone that was picked goes before the one that the form began with. */
export function buildNewTask({ milestone, ...task }: TaskChanges, place: NewTaskPlace) {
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
  project: makeCreateModal({
    prefix: CREATE_PROJECT_TASK_PREFIX,
    getState: getCreateProjectTask,
    path: TASK_COLLECTION,
    buildBody: (task, place) => ({ ...buildNewTask(task, place), assetSpecific: false }),
  }),
  /** The assets that the project has already get the task too. */
  template: makeCreateModal({
    prefix: CREATE_TEMPLATE_TASK_PREFIX,
    getState: getCreateTemplateTask,
    path: TASK_COLLECTION,
    buildBody: (task, place) => ({
      ...buildNewTask(task, place),
      assetSpecific: true,
      templateOptions: { addToExisting: true },
    }),
  }),
  asset: makeCreateModal({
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
  project: makeUpdateModal({
    prefix: UPDATE_PROJECT_TASK_PREFIX,
    getState: getUpdateProjectTask,
    path: TASK_COLLECTION,
  }),
  template: makeUpdateModal({
    prefix: UPDATE_TEMPLATE_TASK_PREFIX,
    getState: getUpdateTemplateTask,
    path: TASK_COLLECTION,
  }),
  asset: makeUpdateModal({
    prefix: UPDATE_ASSET_TASK_PREFIX,
    getState: getUpdateAssetTask,
    path: ASSET_TASK_COLLECTION,
  }),
}

export const createProjectTaskRequestModal = createTaskDialogs.project.requestModal
export const createTemplateTaskRequestModal = createTaskDialogs.template.requestModal
export const createAssetTaskRequestModal = createTaskDialogs.asset.requestModal
export const updateProjectTaskRequestModal = updateTaskDialogs.project.requestModal
export const updateTemplateTaskRequestModal = updateTaskDialogs.template.requestModal
export const updateAssetTaskRequestModal = updateTaskDialogs.asset.requestModal
