import { getCollection, getId } from '~/core-utilities/links'
import { getDomainInstance } from '~/domain/redux-utils'
import type { Services } from '~/platform/services'
import { getTaskPermissions } from '~/tasks/task-permissions'
import { TaskType } from '~/tasks/task-type'
import template from './schedule.html?raw'

/** Elsewhere than among a project's own tasks, the dialog also tells where the task belongs. */
export const ScheduleModalMode = { local: 'local', foreign: 'foreign' } as const

export type ScheduleModalMode = keyof typeof ScheduleModalMode

export const isScheduleModalMode = (value: unknown): value is ScheduleModalMode =>
  value === ScheduleModalMode.local || value === ScheduleModalMode.foreign

export interface SchedulePermissions {
  canEditSchedule?: boolean
  /** Correct the dates of a task that was handed in. */
  canOverrideSchedule?: boolean
}

export const isOfAsset = (task: object) => Boolean(getCollection(task)?.includes('asset'))

/** What the member may do with the schedule of a task. */
export function getPermissions($permissions: Services['$permissions'], task: object) {
  const id = getId(task) ?? ''
  const found = isOfAsset(task)
    ? $permissions.getForAssetTask(getTaskPermissions(TaskType.ASSET, false), task, id)
    : $permissions.getForTask(getTaskPermissions(TaskType.PROJECT, false), task, id)
  return found.then(({ permissions }): SchedulePermissions => permissions)
}

export const SCHEDULE_SERVICES = ['$modal', '$permissions'] as const

interface ScheduleOptions {
  mode: ScheduleModalMode
  /** Asked for when they are not given. */
  permissions?: SchedulePermissions
}

/** Shows when a task is due and who does it, and lets the member change it. */
export async function openScheduleDialog(
  { $modal, $permissions }: Pick<Services, (typeof SCHEDULE_SERVICES)[number]>,
  record: object,
  { mode, permissions: given }: ScheduleOptions,
) {
  const [permissions, task] = await Promise.all([
    given ?? getPermissions($permissions, record),
    getDomainInstance(record),
  ])
  if (!task) throw new Error(`There is no task ${getId(record)} to schedule`)
  return $modal.show({
    template,
    controller: 'TaskScheduleDialogController',
    locals: { task, permissions, mode },
    focusFirstInput: false,
  })
}
