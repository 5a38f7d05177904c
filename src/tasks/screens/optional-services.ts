import type angular from 'angular'
import type { Services } from '~/platform/services'
import type { TaskType } from '~/tasks/task-type'

/** What the pages of tasks take from features that the app may do without. */
interface OptionalServices {
  FilesDownloadService: {
    downloadProjectFiles(id: string, name: string, taskType: TaskType): unknown
    downloadMilestoneFiles(
      id: string,
      milestoneId: string | null,
      name: string,
      taskType: TaskType,
    ): unknown
    downloadTaskFiles(id: string, name: string, taskType: TaskType): unknown
  }
  taskCreateModals: {
    openCreateTask(milestone: object | null, scope: angular.IScope, taskType: TaskType): unknown
  }
  timerExportService: {
    exportProject(): unknown
    exportAssetProject(id: string): unknown
    exportTask(task: object): unknown
    exportAssetTask(task: object): unknown
  }
}

export type OptionalService = keyof OptionalServices

export const findService = <Name extends OptionalService>(
  $injector: Services['$injector'],
  name: Name,
) => ($injector.has(name) ? $injector.get<OptionalServices[Name]>(name) : undefined)
