import { formatAs } from '~/core-utilities/dates'
import { getId } from '~/core-utilities/links'
import { type Edit, mergeEdit, type NamedConflict, whole } from '~/domain/merge-edit'
import { getDomainInstance } from '~/domain/redux-utils'
import type { MessageKey } from '~/i18n/en'
import { describeDuration } from './task-duration'

/** What several members may plan of a task at once. A day and its time are one value. */
export interface Plan {
  due: { scheduled?: Date | null; useTime: boolean }
  duration?: number | null
  assignedTo?: object | null
  submittedOn?: Date | null
}

const isSamePerson = (one: unknown, other: unknown) =>
  (getId(one) ?? null) === (getId(other) ?? null)

export const mergePlans = (edit: Edit<Plan>) =>
  mergeEdit<Plan>(edit, { assignedTo: whole<Plan['assignedTo']>(isSamePerson) })

const formatMoment = (date?: Date | null, useTime = true) =>
  date && (useTime ? formatAs.moment(date) : formatAs.day(date))

interface Part {
  label: MessageKey
  describe(plan: Plan): unknown
}

const PARTS: Record<keyof Plan, Part> = {
  due: {
    label: 'tasks.schedule.duedate.label',
    describe: ({ due }) => formatMoment(due.scheduled, due.useTime),
  },
  duration: {
    label: 'forms.duration.header.label',
    describe: ({ duration }) => describeDuration(duration),
  },
  assignedTo: {
    label: 'tasks.schedule.assignedto.label',
    // Who can't be read now has at least the name that a list gave.
    describe: ({ assignedTo }) => getDomainInstance(assignedTo).catch(() => assignedTo),
  },
  submittedOn: {
    label: 'tasks.override.submitted_date.label',
    describe: ({ submittedOn }) => formatMoment(submittedOn),
  },
}

/** A part of the plan that two members have changed, in the words of the dialog. */
export async function describeConflict(
  name: keyof Plan,
  mine: Plan,
  theirs: Plan,
): Promise<NamedConflict> {
  const { label, describe } = PARTS[name]
  return { label, mine: await describe(mine), theirs: await describe(theirs) }
}
