/** Whose a task is: a project's own, its template's, or that of an asset within the project. */
export const TaskType = { PROJECT: 0, TEMPLATE: 1, ASSET: 2 } as const

export type TaskType = (typeof TaskType)[keyof typeof TaskType]

export const isTaskType = (value: unknown): value is TaskType =>
  Object.values<unknown>(TaskType).includes(value)

const { PROJECT, TEMPLATE: PROJECT_SITE, ASSET: SITE } = TaskType

/** The same kinds by the names that the legacy layer has for them. */
export const TASK_TYPE = {
  PROJECT,
  PROJECT_SITE,
  SITE,
  VALUES: [PROJECT, PROJECT_SITE, SITE],
} as const
