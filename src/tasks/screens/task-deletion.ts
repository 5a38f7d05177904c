/*
 * Words the question that comes before a task or a milestone is deleted. Both functions hand back
 * what confirmLoss returns and delete nothing themselves, so the caller has to wait for the answer
 * and act on it.
 */
import { confirmLoss } from '~/core-components/overlays/popup'
import { getAsString, getCollection } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { TASK_COLLECTION } from '~/tasks/names'

interface Doomed {
  name?: string | null
  assetSpecific?: boolean
}

/** A task of the template goes from all assets, so the question says so. */
export const confirmTaskDeletion = (services: Pick<Services, '$popup'>, task: Doomed) =>
  confirmLoss(services, {
    name: getAsString(task),
    ...(task.assetSpecific && getCollection(task) === TASK_COLLECTION
      ? {
          title: 'Delete Template Task',
          alsoLost: 'This will delete the task from all assets in the project.',
        }
      : { title: 'Delete Task' }),
  })

/**
 * Both wordings mention the tasks, since they go with the milestone. A missing assetSpecific
 * counts as false and gives the plain title.
 */
export const confirmMilestoneDeletion = (services: Pick<Services, '$popup'>, milestone: Doomed) =>
  confirmLoss(services, {
    name: getAsString(milestone),
    ...(milestone.assetSpecific
      ? {
          title: 'Delete Template Milestone',
          alsoLost:
            "This will delete the milestone and all of it's tasks from all assets in the project.",
        }
      : { title: 'Delete Milestone', alsoLost: 'This will delete all associated tasks.' }),
  })
