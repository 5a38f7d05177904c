import { makeActionCreator } from './action'

/** What the server has told of a record in its answer to a change, or some of it. */
export interface ToldRecord {
  id: string
  lastUpdated?: number
}

interface Marks {
  lastUpdated?: number
  /** When the server last changed it, as it told in its answer. */
  toldOf?: number
}

/** Whatever holds the record shows it at once, where a sync of a long list takes seconds. */
export const tellRecord = makeActionCreator<ToldRecord>('@@records', 'TELL_RECORD')

/** The record as it is known now. It keeps its version, so that the next sync brings the rest. */
export function mergeTold<Held extends object>(held: Held, told: ToldRecord): Held {
  const { lastUpdated = 0 }: Marks = held
  const isNews = lastUpdated <= (told.lastUpdated ?? 0)
  return isNews ? { ...held, ...told, toldOf: told.lastUpdated } : held
}

/** Whether the server was asked for what arrives before it has told of a later change. */
export function isOutdated(arriving: object, held: object) {
  const { toldOf = 0 }: Marks = held
  const { lastUpdated = toldOf }: Marks = arriving
  return lastUpdated < toldOf
}
