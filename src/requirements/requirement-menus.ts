/*
 * Supplies the menu entry that deletes a requirement and the question that is asked before the
 * loss. The two are separate: the entry runs the callback it is given, so a caller that wants the
 * question has to ask it there.
 */
import { permissionPrefix } from '~/auth/permissions/task-permission-names'
import { menuEntry, whenLocked } from '~/core-components/overlays/context-menu'
import { confirmLoss } from '~/core-components/overlays/popup'
import { getAsString } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import type { ParentStatusService } from '~/projects/parent-status-service'
import type { TaskType } from '~/tasks/task-type'

type WithStatus = { status?: string | null } | null

/**
 * The lock is looked up with the task type, the task and the requirement together; the type also
 * picks the permission's prefix.
 */
interface Place {
  taskType: TaskType
  locks: ParentStatusService
  task: WithStatus
}

/** Deletes a requirement, in every menu of it. */
export const deleteRequirementEntry = (
  { taskType, locks, task }: Place,
  requirement: WithStatus,
  deleteRequirement: () => unknown,
) =>
  menuEntry(
    'requirements.context.delete.label',
    deleteRequirement,
    whenLocked(
      locks.isParentReqLocked(taskType, task, requirement),
      `${permissionPrefix(taskType)}requirement_data_delete`,
    ),
    { important: true },
  )

/**
 * Needs only the popup service, and names the requirement by its text form.
 */
export const confirmRequirementDeletion = (
  services: Pick<Services, '$popup'>,
  requirement: object,
) => confirmLoss(services, { title: 'Delete Requirement', name: getAsString(requirement) })
