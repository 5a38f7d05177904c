/** Whose a task is: a project's own, its template's, or that of an asset within the project. */
export const TaskType = { PROJECT: 0, TEMPLATE: 1, ASSET: 2 } as const

export type TaskType = (typeof TaskType)[keyof typeof TaskType]
