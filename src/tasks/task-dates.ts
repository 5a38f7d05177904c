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

/** A day without a time is kept as its noon here, so that it is the same day in most of the world. */
export function toStoredDate<Value extends Date | null | undefined>(date: Value, useTime: boolean) {
  if (useTime || !(date instanceof Date)) return date
  const noon = new Date(date)
  noon.setHours(12, 0, 0, 0)
  return noon
}

export const canStartTimer = (status?: string | null) => !findTraits(status).isLocked

/** A task that an asset has from the template keeps name, privacy and milestone of the template's. */
export const canEditChildProp = (model?: object | null) => !getLinkId(model, 'task')
