import type { MouseEvent, ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import { blockPromise } from '~/core-utilities/misc'
import type { Services } from '~/platform/services'
import {
  openScheduleDialog,
  SCHEDULE_SERVICES,
  type ScheduleModalMode,
  type SchedulePermissions,
} from '~/tasks/dialogs/schedule-dialog'
import { buildLogger } from '~/tasks/logger'
import { type AssignedTask, type AssignmentType, getAccessors } from './assignment-accessors'
import { type AssignmentTexts, TaskAssignmentView } from './task-assignment-view'

const logger = buildLogger('components')

interface Scheduled {
  model: AssignedTask
  permissions?: SchedulePermissions
}

/** What it shows may take a moment to come: another press meanwhile opens no second dialog. */
const open = blockPromise(openScheduleDialog)

/** Opens the dialog, and keeps the press from the card or row around it. */
const openOnPress =
  ({ model, permissions }: Scheduled, mode: ScheduleModalMode) =>
  async (event: MouseEvent) => {
    event.stopPropagation()
    try {
      await open(TaskAssignmentComponent.dependencies, model, { mode, permissions })
    } catch (err) {
      // Without a message the dialog was closed, no more.
      const { message } = (err ?? {}) as { message?: string }
      if (message) logger.error({ err }, `Assignment Dialog failed with error="${message}"`)
    }
  }

interface TaskAssignmentProps extends Scheduled, AssignmentTexts {
  className?: string
  type?: AssignmentType | 'auto'
  scheduleModalMode?: ScheduleModalMode
  showTargetName?: boolean
}

/** The date that counts for a task now, with the person concerned; it opens the schedule. */
export function TaskAssignmentComponent({
  type = 'auto',
  scheduleModalMode = 'local',
  permissions,
  model,
  ...look
}: TaskAssignmentProps) {
  const accessors = getAccessors(type, model)
  return (
    accessors && (
      <TaskAssignmentView
        {...look}
        iconClass={accessors.getIcon(model)}
        date={accessors.getDate(model)}
        useTime={accessors.getUseTime(model)}
        timeLabel={accessors.timeLabel}
        target={accessors.getTarget(model)}
        onClick={openOnPress({ model, permissions }, scheduleModalMode)}
      />
    )
  )
}

TaskAssignmentComponent.messages = TaskAssignmentView.messages
TaskAssignmentComponent.messageProps = TaskAssignmentView.messageProps
TaskAssignmentComponent.$inject = SCHEDULE_SERVICES
TaskAssignmentComponent.dependencies = {} as Pick<Services, (typeof SCHEDULE_SERVICES)[number]>

export const TaskAssignment = TaskAssignmentComponent

interface TaskAssignmentButtonProps extends Scheduled {
  className?: string
  /** The dialog offers the way to the task. */
  allowNav?: boolean
  children?: ReactNode
}

/** Opens the schedule from whatever it shows. */
export const TaskAssignmentButton = ({
  className,
  allowNav,
  children,
  ...scheduled
}: TaskAssignmentButtonProps) => (
  <Button className={className} onClick={openOnPress(scheduled, allowNav ? 'foreign' : 'local')}>
    {children}
  </Button>
)
