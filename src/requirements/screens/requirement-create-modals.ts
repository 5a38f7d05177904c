/*
 * Builds the service that opens the dialog for a file requirement. It turns the caller's task type
 * into the configuration that the dialog's controller needs, and passes this on with the task and
 * the requirement as locals, which the controller receives through its `$inject` names. The caller
 * gets back the promise of the dialog service.
 */
import type angular from 'angular'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
  templateTasksCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { getId } from '~/core-utilities/links'
import type { MessageKey } from '~/i18n/en'
import { injectable } from '~/platform/services'
import { TaskType } from '~/tasks/task-type'
import template from './create-file-requirement.html?raw'
import { RequirementsFilesCreateController } from './requirements-files-create-controller'

const MODEL_DOMAINS = {
  [TaskType.PROJECT]: projectTasksCtrlConfig.modelDomain,
  [TaskType.TEMPLATE]: templateTasksCtrlConfig.modelDomain,
  [TaskType.ASSET]: assetTasksCtrlConfig.modelDomain,
}

export interface FileRequirementDialogConfig
  extends Pick<TaskCtrlConfig, 'taskType' | 'modelDomain'> {
  header: MessageKey
  domainClass: 'FileRequirementDomain' | 'AssetFileRequirementDomain'
}

interface RequirementCreateModals {
  /** Opens the dialog for a requirement of a task, or for a new one, which it gives. */
  openCreateFileRequirement(
    requirement: object | null | undefined,
    task: object,
    config: { taskType: TaskType },
  ): angular.IPromise<object | undefined>
}

declare module '~/platform/services' {
  interface Services {
    requirementCreateModals: RequirementCreateModals
  }
}

export const buildRequirementCreateModals = injectable(
  ['$modal'],
  ($modal): RequirementCreateModals => ({
    openCreateFileRequirement(requirement, task, config) {
      const { taskType } = config
      // The spread stands after `modelDomain`, so a value of the caller's own would win there, and
      // before `header` and `domainClass`, which are worked out here whatever the caller passes. A
      // requirement with an id gets the edit heading; null, undefined or an object without an id
      // gets the add heading.
      const ctrlConfig: FileRequirementDialogConfig = {
        modelDomain: MODEL_DOMAINS[taskType],
        ...config,
        header: getId(requirement)
          ? 'requirements.file.edit.subheader.label'
          : 'requirements.file.add.subheader.label',
        domainClass:
          taskType === TaskType.ASSET ? 'AssetFileRequirementDomain' : 'FileRequirementDomain',
      }
      return $modal.show<object | undefined>({
        template,
        controller: RequirementsFilesCreateController,
        animation: 'slide-in-up',
        locals: { ctrlConfig, task, requirement: requirement ?? null },
      })
    },
  }),
)
