import { getShownDate, toNoon } from '~/core-utilities/dates/days'
import { getLinkId } from '~/core-utilities/links'
import type { ScheduledTask } from './schedule-status'
import { findTraits, isOver } from './task-status'

type When = number | Date | null

export interface DatedTask extends ScheduledTask {
  submittedOn?: When
  approvedOn?: When
  cancelledOn?: When
}

/** The date that a task shows: when the work was handed in or called off, else when it is due. */
export function getTaskDate(task?: DatedTask | null) {
  if (!task) return undefined
  // Some work is approved without having been submitted.
  if (findTraits(task.status).isDone) return task.submittedOn ?? task.approvedOn
  return task.status === 'cancelled' ? task.cancelledOn : task.scheduled
}

/** Whether that date has a time of day. */
export const getTaskUseTime = (task?: DatedTask | null) =>
  task ? isOver(task.status) || task.useTime : undefined

/** The same date as a clock here shows it. */
export const getShownTaskDate = (task?: DatedTask | null) =>
  getShownDate(getTaskDate(task), getTaskUseTime(task))

/** A day without a time is kept as its noon here, from which others find the day. */
export const toStoredDate = <Value extends Date | null | undefined>(
  date: Value,
  useTime: boolean,
) => (useTime || !(date instanceof Date) ? date : toNoon(date))

export const canStartTimer = (status?: string | null) => !findTraits(status).isLocked

/** A task that an asset has from the template keeps name, privacy and milestone of the template's. */
export const canEditChildProp = (model?: object | null) => !getLinkId(model, 'task')
