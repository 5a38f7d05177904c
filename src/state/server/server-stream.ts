import {
  buffer,
  catchError,
  defer,
  EMPTY,
  filter,
  interval,
  mergeMap,
  type Observable,
  Subject,
  startWith,
  switchMap,
  take,
  tap,
  withLatestFrom,
} from 'rxjs'
import { serializeError } from '~/core-utilities/logging/error-serializer'
import type { LogSink } from '~/core-utilities/logging/error-sink'
import type { LogRecord } from '~/core-utilities/logging/log-record'
import type { Logger } from '~/core-utilities/logging/logger'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { epicErrorHandler, errorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { buildLogger } from '~/state/logger'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import type { RootState } from '~/state/root-state'
import { initAuthComplete } from '~/state/session-actions'
import { buildMessage, type LogMessage } from './log-message'

interface ServerStreamOptions {
  requestFactory: Pick<AjaxFactory<LogMessage[]>, 'sendRequest' | 'hasRequiredAuth'>
  /** Milliseconds between two batches. */
  bufferInterval?: number
}

/** Failures of the shipping itself stay on the console, or they would be shipped in turn. */
const consoleLogger = {
  error: ({ err }: { err: unknown }, text: string) =>
    console.error({ err: serializeError(err) }, text),
  // Without a network the records wait.
  info() {},
} as unknown as Logger

/** Ships error records to the server in batches. It collects from the first; `start` lets them go. */
export class ServerStream implements LogSink {
  private readonly messages$ = new Subject<LogMessage>()
  private readonly started$ = new Subject<() => RootState>()

  constructor({ requestFactory, bufferInterval = 30_000 }: ServerStreamOptions) {
    const flush$ = this.started$.pipe(
      switchMap(() => interval(bufferInterval).pipe(startWith(null))),
    )
    const ship = (messages: LogMessage[], rootState: RootState): Observable<unknown> =>
      requestFactory.hasRequiredAuth(rootState)
        ? requestFactory.sendRequest(messages, rootState)
        : EMPTY

    this.messages$
      .pipe(
        buffer(flush$),
        filter((messages) => messages.length > 0),
        withLatestFrom(this.started$),
        // Each batch has its own count of failures, and holds back no other.
        mergeMap(([messages, getState]) =>
          defer(() =>
            ship(messages, getState()).pipe(catchError(errorHandler(consoleLogger, 'onSendLogs'))),
          ).pipe(catchError(errorHandler(consoleLogger, 'onBuildLogs', undefined, 0))),
        ),
      )
      .subscribe()
  }

  /** Takes the record as it is now. One that makes no message fails alone, and not with its batch. */
  write(record: LogRecord) {
    this.messages$.next(buildMessage(record))
  }

  start(getState: () => RootState) {
    this.started$.next(getState)
  }
}

export const serverStream = new ServerStream({
  requestFactory: new AjaxFactory<LogMessage[]>({
    ...API_ACCESS,
    method: 'POST',
    url: `${API_BASE}/error-log/_batch`,
    useBody: true,
  }),
})

/**
 * The first batch waits until the app knows whether a member is signed in: without a token the errors
 * of the start-up would be lost.
 */
export const startShippingLogs: Epic = (action$, { getState }) =>
  action$.pipe(
    ofType(initAuthComplete),
    take(1),
    tap(() => serverStream.start(getState)),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(buildLogger('server'), 'startShippingLogs')),
  )
