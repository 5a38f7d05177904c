import { catchError, EMPTY, interval, map, of, startWith, switchMap, takeUntil } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { API_BASE } from '~/core-utilities/rest-access'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { type HttpRequestConfig, sendHttpRequest } from '~/platform/http-client'
import { ofType } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import { buildLogger } from '~/state/logger'
import { firebaseAuthSuccess, requestLogout } from '~/state/session-actions'
import { getOnline$ } from './online-stream'
import { pingServer, pingServerError, pingServerSuccess } from './ping-actions'

/** Asks the server every few minutes whether it can be reached, while a member is signed in. */
export class PingServerEpics extends AbstractEpics {
  readonly PING_INTERVAL = 5 * 60 * 1000
  readonly requestTimeout = 25_000
  readonly url = `${API_BASE}/server-status`

  constructor(logger: Logger) {
    super({ logger })
    this.addEpics([this.onPingServer, this.sendPingServer])
  }

  /** No token goes with it: a ping tells nothing about the member. */
  getRequestConfig = (): HttpRequestConfig => ({
    method: 'GET',
    crossDomain: true,
    responseType: 'json',
    timeout: this.requestTimeout,
    url: this.url,
  })

  onPingServer: Epic = (action$) =>
    action$.pipe(
      ofType(pingServer),
      switchMap(() =>
        sendHttpRequest(this.getRequestConfig()).pipe(
          map(({ status }) => (status === 200 ? pingServerSuccess() : pingServerError())),
          catchError(() => of(pingServerError())),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'onPingServer')),
    )

  sendPingServer: Epic = (action$) =>
    action$.pipe(
      ofType(firebaseAuthSuccess),
      switchMap(({ payload: { userId } }) =>
        userId ? this.schedule().pipe(takeUntil(action$.pipe(ofType(requestLogout)))) : EMPTY,
      ),
      catchError(epicErrorHandler(this.logger, 'sendPingServer')),
    )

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
}

export const pingServerEpics = new PingServerEpics(buildLogger('server'))
export const { epics } = pingServerEpics
