import { TaskType } from './task-type'

/** Which assets of a project get a new piece of work too, and which of these questions a dialog asks. */
export interface SpreadOptions {
  showProjectAssetTaskOptions?: boolean
  showAssetTaskOptions?: boolean
  addToProject?: boolean
  addToExisting?: boolean
  excludeComplete?: boolean
}

/** What a dialog begins with, by the kind of the task. */
export const SPREAD_OPTIONS: Record<TaskType, SpreadOptions> = {
  [TaskType.PROJECT]: {},
  [TaskType.TEMPLATE]: {
    showProjectAssetTaskOptions: true,
    addToExisting: true,
    excludeComplete: false,
  },
  [TaskType.ASSET]: {
    showProjectAssetTaskOptions: true,
    showAssetTaskOptions: true,
    addToProject: false,
    addToExisting: false,
  },
}
