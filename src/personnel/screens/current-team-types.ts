/*
 * Turns the store's state into a live list of team types. State changes that leave the
 * organization's id alone are dropped, since a new subscription would load the list again; when
 * the id does change, switchMap lets go of the former list before it follows the next.
 */
import { catchError, distinctUntilChanged, map, of, switchMap } from 'rxjs'
import { getOrganization } from '~/app/model/selectors'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { childrenOf } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { buildLogger } from '~/personnel/logger'
import type { Services } from '~/platform/services'

const logger = buildLogger('controllers')

/** The team types of whichever organization is the current one; null while there is none. */
export const observeTeamTypes = ({ state$ }: Pick<Services['$ngRedux'], 'state$'>) =>
  state$.pipe(
    map(getOrganization),
    distinctUntilChanged((previous, next) => previous?.$id === next?.$id),
    switchMap((organization) =>
      organization
        ? followLoaded(organization.$getTeamTypesList(), 0).pipe(map(childrenOf))
        : of(null),
    ),
    catchError(epicErrorHandler(logger, 'organization$')),
  )
