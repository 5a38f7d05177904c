import { combineLatest, defer, map, type Observable, of, switchMap } from 'rxjs'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf } from '~/domain/realtime'
import { followLoaded, followWithItems } from '~/domain/realtime/follow-loaded'
import { getDomainInstance } from '~/domain/redux-utils'
import { toPeopleRecord } from './domain/to-people-record'
import { loadPerson } from './load-person'
import { peopleComparator } from './people-order'
import type { PeopleRecord } from './people-record'

/** A private project or task: they have the same lists of members. */
type Target = InstanceNamed<'ProjectDomain'>

const loadProfile = (relation: unknown) => {
  const { aliasId } = (relation ?? {}) as { aliasId?: string }
  return aliasId ? loadPerson(aliasId) : null
}

/** The teams of a private record and all users that it is open to, these as their profiles. */
export const observeTargetMembers = (target: object): Observable<PeopleRecord[]> =>
  defer(() => getDomainInstance(target)).pipe(
    switchMap((found) => {
      const record = found as Target | null
      if (!record) return of([])
      const teams$ = followWithItems(record.$getMembersTeamsList()).pipe(map(childrenOf))
      const people$ = followLoaded(record.$getMembersRelations(), 0).pipe(
        switchMap((relations) => Promise.all(childrenOf(relations).map(loadProfile))),
      )
      return combineLatest([teams$, people$]).pipe(map((lists) => lists.flat()))
    }),
    map((members) =>
      members.flatMap((member) => (member ? toPeopleRecord(member) : [])).sort(peopleComparator),
    ),
  )
