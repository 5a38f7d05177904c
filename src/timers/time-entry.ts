import type { ExpectedPlace } from '~/core-utilities/location/location-text'
import type { GPSEntry } from '~/core-utilities/location/position-trail'
import type { PeopleRecord } from '~/personnel/people-record'
import type { ListItemMarks } from '~/state/lists/list-state'

/** One span of somebody's work in the log of a task. */
export interface TimeEntry extends ListItemMarks {
  start: number
  /** Absent while the work goes on. */
  end?: number
  by?: PeopleRecord
  byName?: string
  locCap: boolean
  loc: GPSEntry[]
  geo?: ExpectedPlace | null
  /** Made on this device from a timer's interval that the server has not logged yet. */
  isPreview?: boolean
}
