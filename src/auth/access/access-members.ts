import type angular from 'angular'
import { catchError, combineLatest, defer, first, map, type Observable, of, retry } from 'rxjs'
import { naturalCompare } from '~/core-utilities/lists'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import { followWithItems } from '~/domain/realtime/follow-loaded'
import { getDomainInstance } from '~/domain/redux-utils'
import { TEAM_COLLECTION } from '~/personnel/names'
import type { Services } from '~/platform/services'

/** A project, a task or a task of an asset: they have the same operations for their access. */
export type AccessTarget = InstanceNamed<'ProjectDomain'>

/**
 * Tasks come as plain records from the component layer. What the device lacks comes with the network;
 * null when there is no such record, or none that the member may read.
 */
export const loadTarget = (
  { online$ }: Pick<Services['FirebaseConnectionService'], 'online$'>,
  record: unknown,
) =>
  defer(() => getDomainInstance(record) as angular.IPromise<AccessTarget | null>).pipe(
    retry({ count: 1, delay: () => online$.pipe(first(Boolean)) }),
    catchError(() => of(null)),
  )

export type Member = InstanceNamed<'PersonDomain'> | InstanceNamed<'TeamDomain'>

export const loadMember = (link: unknown) =>
  getDomainInstance(link) as angular.IPromise<Member | null>

export const isTeam = ({ $class }: Member) => $class.COLLECTION === TEAM_COLLECTION

/** A user's profile shows the face of the user. */
export const faceOf = (member: Member) =>
  'getDelegatePerson' in member ? member.getDelegatePerson() : member

/** A person or team that has access to a private record. */
export interface AccessMember {
  id: string
  member: Member
  roleId: string | null
}

type Relations = Record<string, { role?: { id?: string } } | undefined>

function follow(relations: LiveObject, members: LiveObject<Member>): Observable<AccessMember[]> {
  const roleIdOf = (id: string) => (relations as object as Relations)[id]?.role?.id ?? null
  return combineLatest([followWithItems(members), relations.$toObservable({ throttle: 0 })]).pipe(
    map(([members]) =>
      childrenOf(members)
        .map((member) => ({ id: member.$id, member, roleId: roleIdOf(member.$id) }))
        .sort((a, b) => naturalCompare(String(a.member), String(b.member), true)),
    ),
  )
}

/** Who has access to a private record, live. */
export const accessMembers$ = (target: AccessTarget) =>
  combineLatest({
    teams: follow(target.$getMembersTeamsRelations(), target.$getMembersTeamsList()),
    people: follow(target.$getMembersPersonnelRelations(), target.$getMembersPersonnelList()),
  })

/** Gives a person or team a role in a private record; null takes their access away. */
export function setRole(target: AccessTarget, member: Member, roleId: string | null) {
  const { $id } = member
  if (roleId === null)
    return isTeam(member) ? target.removeTeamRole($id) : target.removePersonRole($id)
  return isTeam(member) ? target.changeTeamRole($id, roleId) : target.changePersonRole($id, roleId)
}
