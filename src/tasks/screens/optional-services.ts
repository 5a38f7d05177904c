import type { Services } from '~/platform/services'
import type { TaskType } from '~/tasks/task-type'

/** What the pages of tasks take from features that the app may do without. */
interface OptionalServices {
  FilesDownloadService: {
    downloadTaskFiles(id: string, name: string, taskType: TaskType): unknown
  }
  timerExportService: {
    exportProject(): unknown
    exportAssetProject(id: string): unknown
    exportTask(task: object): unknown
    exportAssetTask(task: object): unknown
  }
}

export const findService = <Name extends keyof OptionalServices>(
  $injector: Services['$injector'],
  name: Name,
) => ($injector.has(name) ? $injector.get<OptionalServices[Name]>(name) : undefined)
