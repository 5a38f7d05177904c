/*
 * Loads the person record each time a user is assigned and puts it into the model; a newer user
 * drops the answer still awaited for the former.
 */
import { catchError, defer, map, of, switchMap } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { assignUserProfileToModel, assignUserToModel } from './actions'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

/** The user's own person record has the user's id. */
export const onAssignUser = injectEpic(['PersonDomain'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(assignUserToModel),
    switchMap(({ payload }) => {
      const id = getId(payload.user)
      // No user means a null profile, without a request.
      if (!id) return of(null)
      // `defer` turns an immediate throw into a stream error too, so it ends in null and the epic
      // lives on.
      return defer(() => dependencies.PersonDomain.$get(id)).pipe(
        catchError((err) => {
          logger.error({ err }, 'Failed to load the profile of the user')
          return of(null)
        }),
      )
    }),
    map((userProfile) => assignUserProfileToModel({ userProfile })),
    catchError(epicErrorHandler(logger, 'onAssignUser')),
  ),
)
