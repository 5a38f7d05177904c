/*
 * Turns the store's list of active timers into counts of running and paused ones. It counts again
 * only when the list is another object than before.
 */
import { distinctUntilChanged, map, type Observable } from 'rxjs'
import type { RootState } from '~/state/root-state'
import { isRunning } from '~/timers/active-timer'
import { type ActiveTimersState, getActiveTimers } from '~/timers/store/selectors'

export interface MenuTimerCounts {
  hasTimers: boolean
  active: number
  paused: number
}

export const baseProps: MenuTimerCounts = { hasTimers: false, active: 0, paused: 0 }

/**
 * Whatever is neither stopped nor running counts as paused: of four timers, one stopped and two
 * running, `active` is 2 and `paused` is 3 - 2 = 1. With none left the shared `baseProps` is
 * returned, so the last `distinctUntilChanged` can drop a repeat.
 */
function count(timers: ActiveTimersState['list']): MenuTimerCounts {
  const going = Object.values(timers).filter(({ isStopped }) => isStopped !== true)
  const active = going.filter(isRunning).length
  return going.length ? { hasTimers: true, active, paused: going.length - active } : baseProps
}

export class MenuTimerController {
  constructor(private readonly state$: Observable<RootState>) {}

  props$ = () =>
    this.state$.pipe(
      map((state) => getActiveTimers(state).list),
      distinctUntilChanged(),
      map(count),
      distinctUntilChanged(),
    )
}
