/*
 * Sends a DELETE for each deleteItem action and turns the outcome into deleteItemSuccess or
 * deleteItemError. The meta of the first action goes along with both, so that the answer reaches
 * the list of the same parent.
 */
import { catchError, of } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { Epic } from '~/state/epics/epic'
import { sendWithRetries } from '~/state/syncing/back-off'
import { answerDeletions } from '~/state/syncing/deletion'
import type { ListMachine } from './list-machine'
import { mayPass } from './list-requests'

export const buildOnDeleteItem =
  ({ actions, options, logger }: ListMachine): Epic =>
  (action$, store) =>
    answerDeletions(action$, {
      deleteItem: actions.deleteItem,
      getId: ({ payload }) => payload.id,
      send: (_id, { payload }) =>
        sendWithRetries(() => options.deleteFactory.sendRequest(payload, store.getState()), {
          logger,
          name: 'requestDeleteItem',
          mayPass,
        }),
      onSuccess: (id, { meta }) => of(actions.deleteItemSuccess({ id }, meta)),
      onError: (id, failure, { payload, meta }) => {
        // The label goes back with the error only if it is not empty; otherwise the payload has no
        // such key at all.
        const { label } = payload
        return actions.deleteItemError({ id, ...failure, ...(label && { label }) }, meta)
      },
    }).pipe(catchError(epicErrorHandler(logger, 'onDeleteItem')))
