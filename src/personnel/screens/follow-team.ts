import {
  auditTime,
  combineLatest,
  connect,
  filter,
  map,
  type Observable,
  startWith,
  switchMap,
  take,
} from 'rxjs'
import { sortByProperty } from '~/core-utilities/lists'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { toPeopleRecord } from '~/personnel/domain/to-people-record'
import { loadPerson } from '~/personnel/load-person'
import type { PeopleRecord } from '~/personnel/people-record'
import { organizationPeople } from '~/personnel/store/organization-people'
import type { Services } from '~/platform/services'
import { ViewMode } from '~/state/enums'
import { getShownMode, type ReduxObservableListState } from '~/state/lists/list-state'
import type { ListStore } from '~/state/lists/list-turns'

type Team = InstanceType<Services['TeamDomain']>

/** The ids of the members, and what is there of the organization's people. */
type Known = [ids: string[], everybody: ReduxObservableListState<PeopleRecord>]

/** In ms: hundreds of members come in one by one. */
const DRAW_INTERVAL = 100
/** In ms: by then the device has given what it holds, and a fast line has answered. */
const PATIENCE = 300
/** So many members are soon read one by one. */
const SMALL_TEAM = 30

/** A small team doesn't wait until a slow line has brought everybody in a large company. */
const readSmallTeam = (known$: Observable<Known>): Observable<Record<string, PeopleRecord>> =>
  known$.pipe(
    auditTime(PATIENCE),
    take(1),
    map(([ids, { list }]) => ids.filter((id) => !list[id])),
    filter((missing) => missing.length <= SMALL_TEAM),
    switchMap((missing) => Promise.all(missing.map(loadPerson))),
    map((people) =>
      Object.fromEntries(people.flatMap((it) => (it ? [[it.$id, toPeopleRecord(it)]] : []))),
    ),
    startWith({}),
  )

/** The ids of a team's members as they change, and by name those of them who have been read. */
export const followTeam = (store: ListStore, team: Team) =>
  combineLatest([
    followLoaded(team.$getMembersRelations(), 0).pipe(map(Object.keys)),
    organizationPeople.watch(store, team.$getLink('organization').id as string),
  ]).pipe(
    connect((known$: Observable<Known>) => combineLatest([known$, readSmallTeam(known$)])),
    throttleEnds(DRAW_INTERVAL),
    map(([[ids, everybody], early]) => {
      const mode = getShownMode(everybody)
      const isWhole = mode === ViewMode.SUCCESS && !everybody.hasMore
      const people = ids
        .flatMap((id) => everybody.list[id] ?? (isWhole ? undefined : early[id]) ?? [])
        .sort(sortByProperty('name', true, true))
      if (people.length > 0 && people.length === ids.length)
        return { ids, people, mode: ViewMode.SUCCESS }
      const isAwaited = mode === ViewMode.SUCCESS && everybody.hasMore && !people.length
      return { ids, people, mode: isAwaited ? ViewMode.LOADING : mode }
    }),
  )
