/*
 * Posts a description of the app to the server after the member has signed in to the database and
 * the server has answered a ping. The two events may come in either order, and only the first pair
 * counts. The request factory is passed in through the options, so the epic does not depend on the
 * one built here.
 */
import { catchError, combineLatest, defer, filter, switchMap, take } from 'rxjs'
import { firebaseAuthSuccess } from '~/auth/actions'
import { describeApp } from '~/core-utilities/device-services/describe-app'
import type { Logger } from '~/core-utilities/logging/logger'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { epicErrorHandler, errorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { ofType } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { pingServerSuccess } from '~/state/server/ping-actions'

type AppInfo = ReturnType<typeof describeApp>

/**
 * The body type is derived from `describeApp`, so the request follows when that description
 * changes.
 */
export const appInfoFactory = new AjaxFactory<AppInfo>({
  ...API_ACCESS,
  method: 'POST',
  url: `${API_BASE}/users/app-info`,
  useBody: true,
})

interface Options {
  logger: Logger
  requestFactory: Pick<AjaxFactory<AppInfo>, 'sendRequest'>
}

/** Tells the server once for each start which version the member uses, and on what device. */
export class UserLogAppInfoEpics extends AbstractEpics {
  constructor(private readonly options: Options) {
    super(options)
    // Has to come after `super`, because the arrow function in the field exists only once `super`
    // has returned.
    this.addEpic(this.onSendRequest)
  }

  /**
   * `combineLatest` emits once both events have occurred, and `take(1)` then ends the wait, so
   * later sign-ins and pings send nothing, even if the request failed. A sign-in without a user id
   * does not count. `defer` turns an exception from `describeApp` into a stream error, which the
   * inner `catchError` handles like a failed request.
   */
  onSendRequest: Epic = (action$, store) =>
    combineLatest([
      action$.pipe(
        ofType(firebaseAuthSuccess),
        filter(({ payload }) => Boolean(payload.userId)),
      ),
      action$.pipe(ofType(pingServerSuccess)),
    ]).pipe(
      take(1),
      switchMap(() =>
        defer(() => this.options.requestFactory.sendRequest(describeApp(), store.getState())).pipe(
          catchError(errorHandler(this.logger, 'onSendRequest')),
        ),
      ),
      filter(noActionsEmitted),
      catchError(epicErrorHandler(this.logger, 'UserLogAppInfoEpics.onSendRequest')),
    )
}
