/*
 * Answers two events around the to-do list: a language that has become ready, and a sync status of
 * UNRECOVERABLE for an answer. Both epics read the slice from the store when the action arrives
 * and return an action, so the list itself is changed in the reducer. The first leads to
 * updateI18n, whose case there merges the new texts with choices made meanwhile. The second tells
 * the member first and then loads the page again.
 */
import { catchError, filter, map, tap } from 'rxjs'
import { getFailureMessage } from '~/core-utilities/failures'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { languageReady } from '~/i18n/language'
import { ofType } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { injectEpic } from '~/state/epics/epic'
import { getFilterDataFromListState } from '~/state/lists/filter-data'
import { logger } from '~/todo-messages/logger'
import { translateMessages } from '~/todo-messages/message-texts'
import { getUserTodoList } from './selectors'
import { userTodoActions, userTodoList } from './user-todo-list'

/**
 * An empty list yields no action, as there is nothing to translate.
 */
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

/**
 * An answer that the server refuses leaves the list as an accepted one does: the member must hear of it,
 * and decides anew what is still to be decided.
 */
export const onRefusal = injectEpic(['$toast'], (action$, store, { $toast }) =>
  action$.pipe(
    ofType(userTodoActions.updateSyncStatus),
    filter(({ payload }) => payload.syncStatus === SyncStatus.UNRECOVERABLE),
    tap(({ payload }) =>
      $toast.showI18nMessage({
        messageId: getFailureMessage(payload.err),
        type: TOAST_TYPES.error,
      }),
    ),
    map(() => {
      // The page is asked for with the filter data that the list holds now, so a search or sorting
      // that the member has set outlasts the reload.
      const slice = getUserTodoList(store.getState())
      return userTodoActions.loadPage(getFilterDataFromListState(userTodoList.options, slice))
    }),
    catchError(epicErrorHandler(logger, 'onRefusal')),
  ),
)
