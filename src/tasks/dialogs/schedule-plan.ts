import { formatAs } from '~/core-utilities/dates'
import { getId } from '~/core-utilities/links'
import { type Edit, mergeEdit, type SettleConflicts, whole } from '~/domain/merge-edit'
import { getDomainInstance } from '~/domain/redux-utils'
import { settleEdit } from '~/domain/settle-edit'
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

const SHAPES = { assignedTo: whole<Plan['assignedTo']>(isSamePerson) }

export const mergePlans = (edit: Edit<Plan>) => mergeEdit<Plan>(edit, SHAPES)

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

/** What is to be saved of a plan. What others have changed, too, its member decides in the words of the dialog. */
export const settlePlan = (edit: Edit<Plan>, ask: SettleConflicts) =>
  settleEdit(edit, {
    shapes: SHAPES,
    ask,
    async describe(name) {
      const { label, describe } = PARTS[name]
      return { label, mine: await describe(edit.mine), theirs: await describe(edit.theirs) }
    },
  })
