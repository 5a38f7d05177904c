import { getProjectReduxItem } from '~/app/model/selectors'
import {
  buildParentChannelSyncNotifier,
  buildUserChannelSyncNotifier,
  mergeSignals,
} from '~/domain/sync-notifiers'
import { PROJECT_COLLECTION } from '~/projects/names'
import type { SyncNotifier } from '~/state/syncing/watch-server'
import { TaskType } from '~/tasks/task-type'

/** Tasks show whether the member has pinned them. */
const pins = buildUserChannelSyncNotifier('priorities')

const MILESTONES = {
  [TaskType.PROJECT]: 'project-milestones',
  [TaskType.TEMPLATE]: 'template-milestones',
}
const ofTemplate = ['template-tasks', 'template-milestones'].map((channel) =>
  buildParentChannelSyncNotifier(PROJECT_COLLECTION, channel),
)

/** Tells when a list of tasks may have changed on the server. */
export function getSyncNotifier(
  taskType: TaskType,
  parentPath: string,
  childPath: string,
): SyncNotifier {
  const tasks = buildParentChannelSyncNotifier(parentPath, childPath)
  if (taskType !== TaskType.ASSET) {
    const milestones = buildParentChannelSyncNotifier(parentPath, MILESTONES[taskType])
    return (parentId, ...watch) =>
      mergeSignals(tasks(parentId, ...watch), milestones(parentId), pins(parentId))
  }
  // An asset's tasks and their milestones come from the template of the project.
  return (parentId, store, ...watch) => {
    const { id } = getProjectReduxItem(store.getState())
    const template = id ? ofTemplate.map((notifier) => notifier(id)) : []
    return mergeSignals(tasks(parentId, store, ...watch), pins(parentId), ...template)
  }
}
