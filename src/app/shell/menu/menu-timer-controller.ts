import { distinctUntilChanged, map, type Observable } from 'rxjs'
import type { RootState } from '~/state/root-state'

interface ActiveTimer {
  isStopped?: boolean
  /** A paused timer has none. */
  startedAt?: number | null
}

type ActiveTimers = Record<string, ActiveTimer>

/** The timers keep their running and paused ones here. */
interface WithTimers {
  timers?: { activeTimers?: { list?: ActiveTimers } }
}

export interface MenuTimerCounts {
  hasTimers: boolean
  active: number
  paused: number
}

export const baseProps: MenuTimerCounts = { hasTimers: false, active: 0, paused: 0 }

function count(timers: ActiveTimers = {}): MenuTimerCounts {
  const going = Object.values(timers).filter(({ isStopped }) => isStopped !== true)
  const active = going.filter(({ startedAt }) => typeof startedAt === 'number').length
  return going.length ? { hasTimers: true, active, paused: going.length - active } : baseProps
}

export class MenuTimerController {
  constructor(private readonly state$: Observable<RootState>) {}

  props$ = () =>
    this.state$.pipe(
      map((state) => (state as WithTimers).timers?.activeTimers?.list),
      distinctUntilChanged(),
      map(count),
      distinctUntilChanged(),
    )
}
