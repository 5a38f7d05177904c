import { from, map, merge, of, switchMap } from 'rxjs'
import { LOADED, NO_DATA } from '~/core-components/page/view-states'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf, type LiveObject } from '~/domain/realtime'

export type Organization = InstanceNamed<'OrganizationDomain'>
export type Member = InstanceNamed<'OrgMemberDomain'>
export type Person = InstanceNamed<'PersonDomain'>
export type Invite = InstanceNamed<'OrganizationInviteDomain'>

const follow = <Item>(list: LiveObject<Item>) =>
  list.$toObservable({ throttle: 0, loadItems: true }).pipe(map(childrenOf))

/** An organization's memberships, users and invitations as they change; at first there are none. */
export function followMembers(organization: Organization) {
  const memberships = organization.$getMembersRelations()
  const members$ = from(memberships.$loaded()).pipe(
    switchMap(() => follow<Member>(memberships)),
    map((members) => ({
      members: Object.fromEntries(members.map((member) => [member.$id, member])),
      loadingMode: members.length ? LOADED : NO_DATA,
    })),
  )
  const users$ = follow(organization.$getPersonnelList()).pipe(
    map((people) => ({ users: people.filter((person) => person.isUser()) })),
  )
  const invites$ = follow(organization.$getInvitesList()).pipe(map((invites) => ({ invites })))
  const start = { organization, loadingMode: undefined, members: {}, users: [], invites: [] }
  return merge(of(start), members$, users$, invites$)
}
