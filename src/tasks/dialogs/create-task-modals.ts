/*
 * Provides the service that opens the dialogs for a new task and for a new milestone. Each call
 * gives back the promise of the modal, with undefined as a possible result. What a dialog needs is
 * handed over as locals when it opens; for a task, the project is looked up in the store at that
 * moment.
 */
import type angular from 'angular'
import { getAssetProject, getProject } from '~/app/model/selectors'
import { modalOptions } from '~/milestones/dialogs/milestones-create-controller'
import { injectable } from '~/platform/services'
import { TaskType } from '~/tasks/task-type'
import template from './create-task.html?raw'
import { TasksCreateController } from './tasks-create-controller'

/**
 * Project and template tasks share one domain. The literal types are kept by the const assertion,
 * and CreateTaskConfig draws its union of names from them.
 */
const MODEL_DOMAINS = {
  [TaskType.PROJECT]: 'TaskDomain',
  [TaskType.TEMPLATE]: 'TaskDomain',
  [TaskType.ASSET]: 'AssetTaskDomain',
} as const

export interface CreateTaskConfig {
  taskType: TaskType
  modelDomain: (typeof MODEL_DOMAINS)[TaskType]
}

interface TaskCreateModals {
  /** Opens the dialog for a task of the current project or asset, and gives the new task. */
  openCreateTask(
    milestone: object | null,
    scope: unknown,
    taskType: TaskType,
  ): angular.IPromise<object | undefined>
  /** Opens the dialog for a milestone of the project, and gives the new milestone. */
  openCreateMilestone(project: object, taskType: TaskType): angular.IPromise<object | undefined>
}

/**
 * Merges the service into the shared interface, so that code elsewhere gets it with its type.
 */
declare module '~/platform/services' {
  interface Services {
    taskCreateModals: TaskCreateModals
  }
}

export const buildTaskCreateModals = injectable(
  ['$modal', '$ngRedux'],
  ($modal, store): TaskCreateModals => ({
    openCreateTask(milestone, _scope, taskType) {
      // Read once for each opening: the dialog keeps this project even if the state moves on.
      const state = store.getState()
      const ctrlConfig: CreateTaskConfig = { taskType, modelDomain: MODEL_DOMAINS[taskType] }
      return $modal.show<object | undefined>({
        template,
        controller: TasksCreateController,
        animation: 'slide-in-up',
        locals: {
          milestone: milestone ?? null,
          ctrlConfig,
          project: taskType === TaskType.ASSET ? getAssetProject(state) : getProject(state),
        },
      })
    },
    // The locals come after the shared options and so replace any in there. The milestone is null
    // because a new one is to be made.
    openCreateMilestone: (project, taskType) =>
      $modal.show<object | undefined>({
        ...modalOptions,
        locals: { milestone: null, project, taskType },
      }),
  }),
)
