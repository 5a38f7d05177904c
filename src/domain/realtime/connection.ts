import {
  BehaviorSubject,
  distinctUntilChanged,
  map,
  merge,
  type Observable,
  of,
  shareReplay,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { apiSilence$, outage$ } from '~/core-utilities/api-answers'
import { injectable } from '~/platform/services'

const WATCH_DELAY = 1000
const START_UP_TIME = 2500
const RESTART_DELAY = 200
/** In ms, after that: on a slow line a first connection takes long. A dead one is known sooner. */
const LONGEST_START = 30_000

/** Before the first connection nobody knows whether there will be one, and `late` begins to doubt it. */
type Phase = 'starting' | 'late' | 'connected' | 'lost'

export interface FirebaseConnectionService {
  readonly online: boolean
  /** The present answer and every change of it. */
  readonly online$: Observable<boolean>
  /** Whether members are to read that it is out of reach: not while a first connection may still come. */
  readonly lost$: Observable<boolean>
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
    const phase$ = new BehaviorSubject<Phase>('starting')
    const isOnline = (phase: Phase) => phase === 'starting' || phase === 'connected'
    const follow = (phase: Phase) => {
      if (phase !== 'late') return of(phase === 'lost')
      if (navigator.onLine === false) return of(true)
      return merge(outage$, timer(LONGEST_START)).pipe(
        take(1),
        map(() => true),
        startWith(false),
      )
    }
    const tell = (isConnected: boolean) => {
      const isStarting =
        phase$.value === 'starting' || phase$.value === 'late' || FirebaseUtil.awaitsSignIn
      phase$.next(isConnected ? 'connected' : isStarting ? 'late' : 'lost')
      // What has cut this line off may have cut off the other.
      if (!isConnected) apiSilence$.next()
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
        return isOnline(phase$.value)
      },
      online$: phase$.pipe(map(isOnline), distinctUntilChanged()),
      lost$: phase$.pipe(
        distinctUntilChanged(),
        switchMap(follow),
        distinctUntilChanged(),
        shareReplay(1),
      ),
      init(delay) {
        $timeout(watch, typeof delay === 'number' ? delay : WATCH_DELAY)
      },
    }
  },
)
