import {
  concat,
  distinctUntilChanged,
  interval,
  map,
  merge,
  type Observable,
  of,
  share,
  switchMap,
  timer,
} from 'rxjs'
import { serverNow } from '~/core-utilities/server-time'

export const PRESENCE_STATE = { LEGACY: -1, OFFLINE: 0, AWAY: 1, ONLINE: 2 } as const

export type PresenceState = (typeof PRESENCE_STATE)[keyof typeof PRESENCE_STATE]

/** How long a user counts as present after their last report, in ms. */
export const PRESENCE_WINDOW = 5 * 60_000

/** When a user last used the app, and when their device last reported; a date or its ms. */
export interface PresenceTimes {
  lastOnline?: unknown
  lastSeen?: unknown
}

export function getPresenceState({ lastOnline, lastSeen }: PresenceTimes): PresenceState {
  if (!Number(lastOnline) || !Number(lastSeen)) return PRESENCE_STATE.LEGACY
  const start = serverNow() - PRESENCE_WINDOW
  if (start < Number(lastOnline)) return PRESENCE_STATE.ONLINE
  return start < Number(lastSeen) ? PRESENCE_STATE.AWAY : PRESENCE_STATE.OFFLINE
}

/** One clock for everybody on the screen. */
const minute$ = interval(60_000).pipe(share())

export interface LiveTimes extends PresenceTimes {
  $observe?(): Observable<unknown>
}

/** Now, whenever the record changes and every minute: who stops reporting does not stay online. */
export const observePresence = (person: LiveTimes) =>
  merge(person.$observe?.() ?? of(person), minute$).pipe(map(() => getPresenceState(person)))

/** The dot on the avatar of a user. */
const DOTS = {
  [PRESENCE_STATE.LEGACY]: 'online-icon',
  [PRESENCE_STATE.OFFLINE]: 'online-icon',
  [PRESENCE_STATE.AWAY]: 'online-icon online-icon-away',
  [PRESENCE_STATE.ONLINE]: 'online-icon online-icon-available',
}
const PULSE = 1000

export const getPresenceClass = (state: PresenceState) => DOTS[state]

/** The classes of the dot. Somebody's who is online pulses for a moment, now and every minute. */
export const observePresenceClass = (person: LiveTimes) =>
  observePresence(person).pipe(
    switchMap((state) => {
      const dot = getPresenceClass(state)
      const pulse$ = of(`${dot} online-icon-pulse`)
      return state === PRESENCE_STATE.ONLINE
        ? concat(pulse$, timer(PULSE).pipe(map(() => dot)))
        : of(dot)
    }),
    distinctUntilChanged(),
  )
