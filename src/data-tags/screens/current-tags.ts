import { filter, map, type Observable, switchMap, take } from 'rxjs'
import { getOrganization } from '~/app/model/selectors'
import type { LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import type { Services } from '~/platform/services'
import type { DataTag } from './tag-lists'

/** In ms: how often a page follows what changes in a list. */
export const LIST_PAUSE = 1000

/** The tags of the organization that is current when a page opens, or the first one after that. */
export const observeCurrentTags = ({
  state$,
}: Pick<Services['$ngRedux'], 'state$'>): Observable<LiveObject<DataTag>> =>
  state$.pipe(
    map(getOrganization),
    filter((organization) => organization !== null && organization !== undefined),
    take(1),
    switchMap((organization) => followLoaded(organization.$getDataTagsList(), LIST_PAUSE)),
  )
