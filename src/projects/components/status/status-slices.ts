import { STATUS_TRAITS, TASK_STATUSES } from '~/tasks/task-status'

/** How many tasks or requirements there are, and how many in each status. */
export type StatusMetrics = Record<string, number | undefined>

export type MetricPrefix = 'task' | 'req'

const slices = new Set(TASK_STATUSES.map((status) => STATUS_TRAITS[status].slice))

/** The statuses as figures show them, each with the figures that it is made of. */
export const SLICES = [...slices].map((slice) => {
  const statuses = TASK_STATUSES.filter((status) => STATUS_TRAITS[status].slice === slice)
  return {
    ...slice,
    /** Whose sign it has. */
    status: statuses.at(-1) ?? '',
    figures: statuses.map((status) => STATUS_TRAITS[status].figure),
  }
})
