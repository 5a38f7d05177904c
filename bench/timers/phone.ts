import { NEVER } from 'rxjs'
import { provideApiToken } from '~/core-utilities/rest-access'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { injector } from '~/domain/sync-notifiers'
import { trackLocation } from '~/settings/tracking/track-location'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import { loadStoredState } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { pingServerError, pingServerSuccess } from '~/state/server/ping-actions'
import { serverStatus } from '~/state/server/server-status'
import { firebaseAuthSuccess } from '~/state/session-actions'
import type { ActiveTimer } from '~/timers/active-timer'
import { buildStartTimerPayload } from '~/timers/start-timer'
import { pauseTimer, startTimer, stopTimer } from '~/timers/store/actions'
import { reduxList } from '~/timers/store/active-timers-list'
import { activeTimers } from '~/timers/store/active-timers-reducer'
import { onInit, onStartTimer, onStopTimer } from '~/timers/store/epics'
import { findByTarget } from '~/timers/store/selectors'

const epics = [...reduxList.epics.epics, onInit, onStartTimer, onStopTimer]

// No change is told of: a phone asks for them when its app starts.
injector({ get: () => ({ firebaseRef: () => ({ observe: () => NEVER }) }) } as never)

export function signIn(userId: string, token: string) {
  provideSignedInUserId(() => userId)
  provideApiToken(() => token)
}

const reduce = (state: RootState | undefined, action: ReduxAction) =>
  ({
    timers: { activeTimers: activeTimers(state?.timers.activeTimers, action) },
    settings: {
      serverStatus: serverStatus(state?.settings.serverStatus, action),
      trackLocation: trackLocation(state?.settings.trackLocation, action),
    },
  }) as RootState

export interface Task {
  id: string
  collection: string
  name: string
}

/** One run of the app on a phone, with what the phone had kept of the last one. */
export function startApp(kept: string | null) {
  const { dispatch, getState } = buildTestStore(reduce, epics)
  dispatch(loadStoredState(kept ? JSON.parse(kept) : {}) as ReduxAction)
  dispatch(firebaseAuthSuccess('member') as ReduxAction)

  const slice = () => getState().timers.activeTimers
  const timerOf = ({ id, collection }: Task) => findByTarget(collection, id)(slice().list)
  const end = (action: typeof pauseTimer) => (task: Task, endedAt: number) => {
    const { id, requestId } = timerOf(task) as ActiveTimer
    dispatch(action({ id, requestId, endedAt }))
  }
  return {
    timerOf,
    start(task: Task, startedAt: number) {
      const payload = buildStartTimerPayload(task, 'Bench', timerOf(task))
      if (payload) dispatch(startTimer({ ...payload, startedAt }))
    },
    pause: end(pauseTimer),
    stop: end(stopTimer),
    reachServer: () => dispatch(pingServerSuccess() as ReduxAction),
    loseServer: () => dispatch(pingServerError() as ReduxAction),
    isSettled: () => Object.keys(slice().updates ?? {}).length === 0 && slice().currentPage > 0,
    /** Ends the app as it stands, and gives what the phone has kept of it. */
    kill() {
      const stored = JSON.stringify({ timers: { activeTimers: slice() } })
      dispatch(pingServerError() as ReduxAction)
      return stored
    },
  }
}

export type App = ReturnType<typeof startApp>
