type Titled = { name?: string | null; description?: string | null }

/** The tooltip of a record. */
export const getItemTitle = (record?: Titled | null) =>
  record?.description ? `${record.name}\n\n${record.description}` : (record?.name ?? undefined)

/** Whether a change would change anything. */
export const shouldStateUpdate = <State extends object>(state: State, change: Partial<State>) =>
  Object.entries(change).some(([key, value]) => state[key as keyof State] !== value)
