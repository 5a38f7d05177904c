import { catchError, filter, ignoreElements, map, tap } from 'rxjs'
import { getFailureMessage } from '~/core-utilities/failures'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { languageReady } from '~/i18n/language'
import { ofType } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { injectEpic } from '~/state/epics/epic'
import { logger } from '~/todo-messages/logger'
import { translateMessages } from '~/todo-messages/message-texts'
import { getUserTodoList } from './selectors'
import { userTodoActions } from './user-todo-list'

export const onLanguageChange = injectEpic(['$translate'], (action$, store, { $translate }) =>
  action$.pipe(
    ofType(languageReady),
    map(() => Object.entries(getUserTodoList(store.getState()).list)),
    filter((messages) => messages.length > 0),
    map((messages) =>
      userTodoActions.updateI18n({
        list: Object.fromEntries(
          messages.map(([id, message]) => [id, translateMessages(message, $translate, logger)]),
        ),
      }),
    ),
    catchError(epicErrorHandler(logger, 'onLanguageChange')),
  ),
)

/** An answer that the server refuses leaves the list as an accepted one does: the member must hear of it. */
export const onRefusal = injectEpic(['$toast'], (action$, _store, { $toast }) =>
  action$.pipe(
    ofType(userTodoActions.updateSyncStatus),
    filter(({ payload }) => payload.syncStatus === SyncStatus.UNRECOVERABLE),
    tap(({ payload }) =>
      $toast.showI18nMessage({
        messageId: getFailureMessage(payload.err),
        type: TOAST_TYPES.error,
      }),
    ),
    ignoreElements(),
    catchError(epicErrorHandler(logger, 'onRefusal')),
  ),
)
