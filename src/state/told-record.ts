import { makeActionCreator } from './action'

/** What the server has told of a record in its answer to a change, or some of it. */
export interface ToldRecord {
  id: string
  lastUpdated?: number
}

/** Whatever holds the record shows it at once, where a sync of a long list takes seconds. */
export const tellRecord = makeActionCreator<ToldRecord>('@@records', 'TELL_RECORD')

/** The record as it is known now. It keeps its version, so that the next sync brings the rest. */
export function mergeTold<Held extends object>(held: Held, told: ToldRecord): Held {
  const { lastUpdated = 0 } = held as Partial<ToldRecord>
  return lastUpdated > (told.lastUpdated ?? 0) ? held : { ...held, ...told }
}
