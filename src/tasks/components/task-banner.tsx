/*
 * Draws the head of a task's page: name, status, plan, description and the buttons for what can be
 * done. The banner first waits for the task, then decides by its type whether it is work, and
 * leaves out status, timer, start button, schedule and download for a template's task. Schedule
 * derives its facts from the status and the dates of the task. Handlers travel through the banner
 * to Actions, where a missing one removes its button.
 */
import type { MouseEvent, ReactNode } from 'react'
import { AssetPlace } from '~/assets/components/asset-place'
import { Button } from '~/core-components/buttons/button'
import { SvgIcon, type SvgIconName } from '~/core-components/marks/icons'
import { AwaitedHead, Description, DetailPanel } from '~/core-components/page/details'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { PeopleItem } from '~/personnel/components/people-item'
import type { TaskRecord } from '~/tasks/task-record'
import { findTraits } from '~/tasks/task-status'
import { TaskType } from '~/tasks/task-type'
import { TaskAssignmentButton } from './assignment/task-assignment'
import { QuickStatusButton } from './status/quick-status-button'
import { StatusAndChat } from './status/status-and-chat'
import { statusOf } from './status/status-selector'
import { TaskDate, TaskDateField } from './task-date'

const AVATAR_SIZE = 16

type ClickHandler = (event: MouseEvent) => unknown

interface WithTask {
  task: TaskRecord
}

export interface TaskActionsProps {
  /**
   * Without this flag or the next one, its buttons are shown disabled. They are removed only when
   * their handler is missing.
   */
  canAddReq?: boolean
  canDownloadFiles?: boolean
  /** The list below shows names only. */
  isMinimalView?: boolean
  // A button is there where it has a handler.
  onAddFileRequirement?: ClickHandler
  onAddFormRequirement?: ClickHandler
  /**
   * Dropped for a template's task, even when the page gives it.
   */
  onDownloadAllFiles?: ClickHandler
  onToggleMinimalView?: ClickHandler
}

interface TaskViewBannerProps extends TaskActionsProps {
  taskType: TaskType
  /** Null until it is loaded. */
  task: TaskRecord | null
  /** The member's own timer, for what can be worked on. */
  timer?: ReactNode
  /**
   * Stands among the actions, after the quick status button, while the timer goes to the side of
   * the panel.
   */
  startButton?: ReactNode
  onClickEdit?: ClickHandler
}

/** A part of the plan, which opens the schedule. */
const Planned = ({
  task,
  label,
  children,
}: WithTask & { label: MessageKey; children: ReactNode }) => (
  <TaskAssignmentButton className="fact" model={task}>
    <span className="label">
      <I18nMessage message={label} />
    </span>
    <span className="fact-value">{children}</span>
  </TaskAssignmentButton>
)

/**
 * Shows the time of day whatever the task's own useTime says, since that applies to the scheduled
 * date alone.
 */
const Happened = ({ label, date }: { label: MessageKey; date?: number }) => (
  <>
    <SvgIcon icon="Next" />
    <TaskDateField label={label} date={date} useTime />
  </>
)

/** What is planned, and what has happened already. */
const Schedule = ({ task }: WithTask) => {
  // The status decides which past events are told, not the presence of a date. An approved task
  // shows both its submission and its approval, while a cancelled one shows just the cancellation,
  // even if submittedOn is set. The scheduled date and the assignee frame them and are there in
  // any case, with a text of their own when empty.
  const { status, scheduled, useTime, assignedTo } = task
  return (
    <div className="facts">
      <Planned task={task} label="schedule.scheduled.label">
        {scheduled ? (
          <TaskDate date={scheduled} useTime={useTime} />
        ) : (
          <I18nMessage message="schedule.not_scheduled.label" />
        )}
      </Planned>
      {findTraits(status).isDone && (
        <Happened label="status.submitted.label" date={task.submittedOn} />
      )}
      {status === 'approved' && (
        <Happened label="tasks.schedule.completedate.label" date={task.approvedOn} />
      )}
      {status === 'cancelled' && (
        <Happened label="status.cancelled.label" date={task.cancelledOn} />
      )}
      <Planned task={task} label="tasks.schedule.assignedto.label">
        {assignedTo ? (
          <PeopleItem
            model={assignedTo}
            isSimple
            avatarImageWidth={AVATAR_SIZE}
            nullLabel="tasks.properties.assignedTo.null.message"
          />
        ) : (
          <I18nMessage message="tasks.properties.assignedTo.null.message" />
        )}
      </Planned>
    </div>
  )
}

interface ActionProps {
  icon: SvgIconName
  label: MessageKey
  /**
   * Counts as true when left out, which suits the toggle of the list, as that needs no permission.
   */
  isAllowed?: boolean
  onClick?: ClickHandler
}

/**
 * Without a handler the result is undefined, which React draws as nothing. That is how a page
 * chooses its buttons: it passes handlers for those it can serve.
 */
const Action = ({ icon, label, isAllowed = true, onClick }: ActionProps) =>
  onClick && (
    <Button
      className="button button-small"
      icon={icon}
      label={<I18nMessage message={label} />}
      disabled={!isAllowed}
      onClick={onClick}
    />
  )

/**
 * The handlers are gathered in `on`. The flags are compared with true because an undefined
 * isAllowed would fall back to its default and enable the button; so canAddReq left out gives
 * false and a disabled button, not an open one.
 */
const Actions = ({
  task,
  canAddReq,
  canDownloadFiles,
  isMinimalView,
  startButton,
  ...on
}: WithTask & TaskActionsProps & { startButton: ReactNode }) => (
  <>
    <QuickStatusButton className="phone-only" {...statusOf(task)} />
    {startButton}
    <Action
      icon="Plus"
      label="tasks.details.context.addreq.file.label"
      isAllowed={canAddReq === true}
      onClick={on.onAddFileRequirement}
    />
    <Action
      icon="Plus"
      label="tasks.details.context.addreq.form.label"
      isAllowed={canAddReq === true}
      onClick={on.onAddFormRequirement}
    />
    <Action
      icon="Download"
      label="tasks.icon.download.title.short"
      isAllowed={canDownloadFiles === true}
      onClick={on.onDownloadAllFiles}
    />
    <Action
      icon={isMinimalView ? 'Cards' : 'List'}
      label={isMinimalView ? 'requirements.item.expand.label' : 'requirements.item.collapse.label'}
      onClick={on.onToggleMinimalView}
    />
  </>
)

/** What a task is, where it stands and who does it. Nobody works on a template's task. */
export const TaskViewBanner = ({
  taskType,
  task,
  timer,
  startButton,
  onClickEdit,
  onDownloadAllFiles,
  ...actions
}: TaskViewBannerProps) => {
  // Has to come first, as everything below reads from the task.
  if (!task) return <AwaitedHead />
  // Tasks of projects and of assets both count as work. Where this is false, the parts joined to
  // it with && become false too, which leaves their places in the panel empty.
  const isWork = taskType !== TaskType.TEMPLATE
  // The download handler is taken out of the props before the rest is gathered in `actions`.
  // Otherwise the spread, which comes last, would put it back for a template's task. The other
  // handlers and flags pass through unchanged for each type.
  return (
    <DetailPanel
      className="TaskViewBanner"
      name={task.name}
      place={taskType === TaskType.ASSET && <AssetPlace />}
      status={isWork && <StatusAndChat record={task} chatTitle="tasks.views.chat.title" />}
      onClickEdit={onClickEdit}
      editLabel={<I18nMessage message="default.button.edit.label" />}
      aside={isWork && timer}
      actions={
        <Actions
          task={task}
          startButton={isWork && startButton}
          onDownloadAllFiles={isWork ? onDownloadAllFiles : undefined}
          {...actions}
        />
      }
    >
      {isWork && <Schedule task={task} />}
      {task.description && (
        <Description label={<I18nMessage message="tasks.properties.description.label" />}>
          {task.description}
        </Description>
      )}
    </DetailPanel>
  )
}
