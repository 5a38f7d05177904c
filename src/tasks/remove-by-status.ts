/** Which statuses a list shows. */
export interface StatusFilter {
  status: Record<string, boolean>
}

/** All of them chosen. */
export const allOn = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, true])) as Record<Name, boolean>

/** Whether a record is hidden by its status; one without a status is pending. */
export const removeByStatus = (record: { status?: string | null }, { status }: StatusFilter) =>
  status[record.status || 'pending'] !== true
