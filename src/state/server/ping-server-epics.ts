import {
  catchError,
  combineLatest,
  EMPTY,
  exhaustMap,
  filter,
  interval,
  map,
  merge,
  of,
  startWith,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
  withLatestFrom,
} from 'rxjs'
import { apiAnswer$, apiSilence$, outageEnd$ } from '~/core-utilities/api-answers'
import { hasNoAnswer, judgeFailure } from '~/core-utilities/failures'
import type { Logger } from '~/core-utilities/logging/logger'
import { inView$ } from '~/core-utilities/page-life'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { sendHttpRequest } from '~/platform/http-client'
import { ofType, type ReduxAction } from '~/state/action'
import { isErrorViewMode } from '~/state/enums'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic, EpicStore } from '~/state/epics/epic'
import { buildLogger } from '~/state/logger'
import { firebaseAuthSuccess, sessionEnds$ } from '~/state/session-actions'
import { buildPing, lifeSign$, PING_URL } from './life-sign'
import { getOnline$ } from './online-stream'
import { pingServer, pingServerError, pingServerSuccess } from './ping-actions'
import { getIsOnline } from './server-status'

/** Tells of a failed ping, or of something that an outage kept from loading. */
const awaitsServer = ({ type, payload }: ReduxAction) => {
  const { mode, err } = Object(payload)
  return type === pingServerError.TYPE || (isErrorViewMode(mode) && judgeFailure(err) === 'passing')
}

/** Asks the server every few minutes whether it can be reached, while a member is signed in. */
export class PingServerEpics extends AbstractEpics {
  readonly PING_INTERVAL = 5 * 60 * 1000
  /** While somebody waits for the server. */
  readonly RETRY_INTERVAL = 10_000
  /** One ping may get lost: what waits for the next should not wait long. */
  readonly SECOND_TRY = 1000
  readonly requestTimeout = 25_000
  readonly url = PING_URL

  constructor(logger: Logger) {
    super({ logger })
    this.addEpics([this.onPingServer, this.sendPingServer, this.awaitServer])
  }

  getRequestConfig = () => buildPing(this.requestTimeout)

  onPingServer: Epic = (action$, store) =>
    action$.pipe(
      ofType(pingServer),
      switchMap(() =>
        sendHttpRequest(this.getRequestConfig()).pipe(
          map(({ status }) => (status === 200 ? pingServerSuccess() : pingServerError())),
          catchError(() => of(pingServerError())),
        ),
      ),
      tap(({ type }) => {
        if (type === pingServerSuccess.TYPE && !getIsOnline(store.getState())) outageEnd$.next()
      }),
      catchError(epicErrorHandler(this.logger, 'onPingServer')),
    )

  sendPingServer: Epic = (action$, store) =>
    action$.pipe(
      ofType(firebaseAuthSuccess),
      // On a dead line the app starts slowly, and the first sign comes before the member is known.
      withLatestFrom(apiSilence$.pipe(startWith(null))),
      switchMap(([{ payload }, silence]) =>
        payload.userId
          ? merge(this.schedule(), this.doubt(store, silence !== null)).pipe(
              takeUntil(sessionEnds$(action$)),
            )
          : EMPTY,
      ),
      catchError(epicErrorHandler(this.logger, 'sendPingServer')),
    )

  /**
   * Finds out soon when the server answers again; one that has just answered gets a pause first. While
   * it counts as out of reach, the answer to any other call is reason enough to ask. A phone in a pocket
   * leaves it to the schedule: each ping costs it power.
   */
  awaitServer: Epic = (action$, store) => {
    const surprise$ = apiAnswer$.pipe(filter(() => !getIsOnline(store.getState())))
    return action$.pipe(
      filter(awaitsServer),
      exhaustMap((cause) =>
        inView$.pipe(
          switchMap((isInView) =>
            combineLatest([
              getOnline$().pipe(map((isOnline) => isOnline && isInView)),
              action$.pipe(ofType(pingServerError), startWith(null)),
            ]),
          ),
          switchMap(([mayAsk, error]) => {
            const pause = error ? this.RETRY_INTERVAL : this.getFirstPause(cause)
            return merge(mayAsk ? timer(pause) : EMPTY, surprise$.pipe(take(1)))
          }),
          map(() => pingServer()),
          takeUntil(action$.pipe(ofType(pingServerSuccess))),
          takeUntil(sessionEnds$(action$)),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'awaitServer')),
    )
  }

  private getFirstPause({ type, payload }: ReduxAction) {
    if (type === pingServerError.TYPE) return this.SECOND_TRY
    return hasNoAnswer(Object(payload).err) ? 0 : this.RETRY_INTERVAL
  }

  private schedule = () =>
    getOnline$().pipe(
      switchMap((isOnline) =>
        isOnline
          ? interval(this.PING_INTERVAL).pipe(
              startWith(0),
              map(() => pingServer()),
            )
          : of(pingServerError()),
      ),
    )

  /** Finds an outage soon after the first call stays without an answer, and not minutes later. */
  private doubt = (store: EpicStore, hasBegun: boolean) =>
    merge(hasBegun ? of(null) : EMPTY, apiSilence$).pipe(
      exhaustMap(() => lifeSign$.pipe(catchError(() => of(pingServerError())))),
      // It is known already, and the next ping has its time.
      filter(() => getIsOnline(store.getState())),
    )
}

export const pingServerEpics = new PingServerEpics(buildLogger('server'))
export const { epics } = pingServerEpics
