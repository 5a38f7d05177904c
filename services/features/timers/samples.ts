/*
 * Fills a sample company with working time by passing made-up timers to takeIn, the same function
 * that takes in a device's report, so their entries in the time log come about with them. Finished
 * shifts are set some days back and sent as stopped; a second group is set some minutes back from
 * now and left going. Tasks are looked up by name, so they have to exist before.
 */
import { linkTo, type Role, type SampleCompany } from '../../model'
import { takeIn } from './active-timers'

interface Shift {
  task: string
  role: Role
  /** Days ago. */
  ago: number
  from: string
  to: string
  place?: string
}

const HARBOUR = 'Car park at Ribblehead station'
const DEPOT = 'Depot, Mill Lane 3, Settle'

const TRANSMITTERS = 'Have the transmitters at Ribblehead turned down for the climb'
const BRACING = 'Check the delivered bracing against the drawing'
const RESCUE = 'Rescue plan for three sites'

const SHIFTS: Shift[] = [
  { task: TRANSMITTERS, role: 'user', ago: 3, from: '7:02', to: '11:45', place: HARBOUR },
  { task: TRANSMITTERS, role: 'power_user', ago: 3, from: '13:10', to: '17:35', place: HARBOUR },
  { task: TRANSMITTERS, role: 'user', ago: 2, from: '6:58', to: '12:15', place: HARBOUR },
  { task: TRANSMITTERS, role: 'admin', ago: 1, from: '10:20', to: '10:20' },
  { task: TRANSMITTERS, role: 'user', ago: 1, from: '13:00', to: '15:30' },
  { task: BRACING, role: 'user', ago: 4, from: '8:05', to: '9:40', place: DEPOT },
  { task: BRACING, role: 'power_user', ago: 3, from: '15:00', to: '15:50', place: DEPOT },
  { task: RESCUE, role: 'admin', ago: 2, from: '9:15', to: '12:30' },
]

const MINUTE = 60_000

/** What is going on right now, begun and paused so many minutes ago. */
const GOING: { task: string; role: Role; from: number; to?: number }[] = [
  { task: TRANSMITTERS, role: 'user', from: 102 },
  { task: BRACING, role: 'user', from: 260, to: 233 },
  { task: 'Book the crane for Scar Top', role: 'admin', from: 47, to: 20 },
]

/**
 * Works in the local zone of the process: '7:02' with 3 days ago is two past seven on that day.
 * setDate carries over the ends of months, and setHours returns the milliseconds that an interval
 * needs.
 */
function toTime(ago: number, time: string) {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  const date = new Date()
  date.setDate(date.getDate() - ago)
  return date.setHours(hours, minutes, 0, 0)
}

/** The hours of the sample company's members, and the timers that some of them have running. */
export function addTimers({ as, find }: SampleCompany) {
  const parentName = 'Mast strengthening 2026'
  const log = (task: string, role: Role, start: number, end?: number, others?: object) =>
    takeIn(as(role), {
      target: linkTo('tasks', find('tasks', task)),
      parentName,
      intervals: [{ start, end }],
      ...others,
    })
  for (const { task, role, ago, from, to, place } of SHIFTS) {
    const start = toTime(ago, from)
    const loc = place ? [{ tim: start, lat: 54.2058, lon: -2.3609, acc: 12, val: place }] : []
    log(task, role, start, toTime(ago, to), { isStopped: true, loc, locCap: loc.length > 0 })
  }
  const now = Date.now()
  // Without a to, the end stays undefined and the interval runs on. With one, the timer is paused
  // but not stopped: from 260 to 233 leaves 27 minutes worked.
  for (const { task, role, from, to } of GOING)
    log(task, role, now - from * MINUTE, to && now - to * MINUTE)
}
