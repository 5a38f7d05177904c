/*
 * Turns the store's actions for showing and hiding the panel into calls of the
 * NotificationService.
 */
import { catchError, ignoreElements, tap } from 'rxjs'
import { buildLogger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxActionCreator } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { hidePanel, showPanel } from './actions'
import type { NotificationService } from './notification-service'

const logger = buildLogger('system/epics')

/**
 * The call is a side effect only. Without `ignoreElements` the epic would give out the very action
 * it received, which would be dispatched and matched again. `name` serves the error handler alone.
 */
const callOn = (
  name: string,
  action: ReduxActionCreator,
  call: (service: NotificationService) => void,
) =>
  injectEpic(['NotificationService'], (action$, _store, dependencies) =>
    action$.pipe(
      ofType(action),
      tap(() => call(dependencies.NotificationService)),
      ignoreElements(),
      catchError(epicErrorHandler(logger, name)),
    ),
  )

const onShowNotificationPanel = callOn('onShowNotificationPanel', showPanel, (service) =>
  service.showNotifications(),
)

const onHideNotificationPanel = callOn('onHideNotificationPanel', hidePanel, (service) =>
  service.hideNotifications(),
)

export const epics = [onShowNotificationPanel, onHideNotificationPanel]
