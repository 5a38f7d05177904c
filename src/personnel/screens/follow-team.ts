import { combineLatest, map } from 'rxjs'
import { sortByProperty } from '~/core-utilities/lists'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { organizationPeople } from '~/personnel/store/organization-people'
import type { Services } from '~/platform/services'
import { ViewMode } from '~/state/enums'
import { getShownMode } from '~/state/lists/list-state'
import type { ListStore } from '~/state/lists/list-turns'

type Team = InstanceType<Services['TeamDomain']>

/** In ms: hundreds of members come in one by one. */
const DRAW_INTERVAL = 100

/** The ids of a team's members as they change, and by name those of them who have been read. */
export const followTeam = (store: ListStore, team: Team) =>
  combineLatest([
    followLoaded(team.$getMembersRelations(), 0).pipe(map(Object.keys)),
    organizationPeople.watch(store, team.$getLink('organization').id as string),
  ]).pipe(
    throttleEnds(DRAW_INTERVAL),
    map(([ids, slice]) => {
      const people = ids
        .flatMap((id) => slice.list[id] ?? [])
        .sort(sortByProperty('name', true, true))
      const mode = getShownMode(slice)
      const isAwaited = mode === ViewMode.SUCCESS && slice.hasMore && !people.length
      return { ids, people, mode: isAwaited ? ViewMode.LOADING : mode }
    }),
  )
