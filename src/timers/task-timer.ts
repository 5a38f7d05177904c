/*
 * Gives views the two halves of a task's timer: a stream that finds it in the state, and commands
 * that dispatch start, pause and stop. The commands keep no timer, so the caller passes in the one
 * it last got from the stream.
 */
import { distinctUntilChanged, map, type Observable, of } from 'rxjs'
import { getCollection, getId } from '~/core-utilities/links'
import { serverNow } from '~/core-utilities/server-time'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import type { ActiveTimer } from './active-timer'
import { buildStartTimerPayload } from './start-timer'
import { pauseTimer, startTimer, stopTimer } from './store/actions'
import { findByTarget, getActiveTimers } from './store/selectors'

export interface TimedTask {
  id?: string
  collection?: string
  name?: string | null
}

/** The member's own timer of a task, while it runs or is paused. */
export function watchTimer(
  state$: Observable<RootState>,
  task: TimedTask | null,
): Observable<ActiveTimer | undefined> {
  const [collection, id] = [getCollection(task), getId(task)]
  // Without a collection or id no timer can match, so the stream yields undefined once and
  // completes.
  if (!collection || !id) return of(undefined)
  // The first distinctUntilChanged saves the search while the list is the same object; the second
  // keeps quiet when only some other timer in the list has changed.
  return state$.pipe(
    map((state) => getActiveTimers(state).list),
    distinctUntilChanged(),
    map(findByTarget(collection, id)),
    distinctUntilChanged(),
  )
}

/** What the buttons of a timer do, from this moment on. */
export function buildTimerCommands(dispatch: StoreService['dispatch']) {
  // Does nothing without a timer. Both ids are passed on, since a timer the server has not
  // answered yet has only its request id. The time is taken at the call, not when the commands are
  // built.
  const end = (action: typeof pauseTimer) => (timer?: ActiveTimer) =>
    timer && dispatch(action({ id: timer.id, requestId: timer.requestId, endedAt: serverNow() }))
  return {
    start(task: TimedTask | null, parentName?: string | null, timer?: ActiveTimer) {
      const payload = task && buildStartTimerPayload(task, parentName, timer)
      if (payload) dispatch(startTimer(payload))
      else console.warn('Unable to start timer. Payload is empty')
    },
    pause: end(pauseTimer),
    stop: end(stopTimer),
  }
}
