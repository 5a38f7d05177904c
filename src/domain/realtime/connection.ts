import { BehaviorSubject, distinctUntilChanged, type Observable } from 'rxjs'
import { apiSilence$ } from '~/core-utilities/api-answers'
import { injectable } from '~/platform/services'

const WATCH_DELAY = 1000
const START_UP_TIME = 2500
const RESTART_DELAY = 200

export interface FirebaseConnectionService {
  readonly online: boolean
  /** The present answer and every change of it. */
  readonly online$: Observable<boolean>
  /** Starts the watch after a delay in ms, 1000 when not given. */
  init(delay?: number): void
}

/**
 * Tells whether the database can be reached. A connection takes a moment to stand: until the watch
 * has seen it, or waited for it in vain, the answer is yes.
 */
export const buildFirebaseConnectionService = injectable(
  ['FirebaseUtil', '$log', '$timeout'],
  (FirebaseUtil, $log, $timeout): FirebaseConnectionService => {
    const online$ = new BehaviorSubject(true)
    const tell = (isOnline: boolean) => {
      online$.next(isOnline)
      // What has cut this line off may have cut off the other.
      if (!isOnline) apiSilence$.next()
    }

    const watch = () => {
      const connected = FirebaseUtil.firebaseRef('.info/connected')
      let isStartingUp = true
      const startUp = $timeout(() => {
        isStartingUp = false
        tell(false)
      }, START_UP_TIME)

      const subscribe = () =>
        connected.on(
          'value',
          (snapshot) => {
            const isConnected = snapshot.val() === true
            $log.info(`FirebaseConnectionService is now ${isConnected ? 'online' : 'offline'}`)
            if (isConnected) {
              $timeout.cancel(startUp)
              isStartingUp = false
            }
            if (!isStartingUp) tell(isConnected)
          },
          () => {
            $log.warn('FirebaseConnectionService lost its watcher and is restarting it shortly')
            $timeout(subscribe, RESTART_DELAY)
          },
        )
      subscribe()
    }

    return {
      get online() {
        return online$.value
      },
      online$: online$.pipe(distinctUntilChanged()),
      init(delay) {
        $timeout(watch, typeof delay === 'number' ? delay : WATCH_DELAY)
      },
    }
  },
)
