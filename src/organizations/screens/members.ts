import { combineLatest, map, merge, of, switchMap } from 'rxjs'
import { LOADED, NO_DATA } from '~/core-components/page/view-states'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf, type LiveObject, whenFilled } from '~/domain/realtime'

export type Organization = InstanceNamed<'OrganizationDomain'>
export type Member = InstanceNamed<'OrgMemberDomain'>
export type Person = InstanceNamed<'PersonDomain'>
export type Invite = InstanceNamed<'OrganizationInviteDomain'>

/** In ms: thousands of members arrive one by one. */
const DRAW_INTERVAL = 100

/** Names are read of the rows that are drawn: no row waits for those of all others. */
const follow = <Item>(list: LiveObject<Item>) =>
  list.$toObservable({ throttle: 0 }).pipe(throttleEnds(DRAW_INTERVAL), map(childrenOf))

/** Nothing until the first items are there. */
const followLoaded = <Item>(list: LiveObject<Item>) => whenFilled(list).pipe(switchMap(follow))

/** An organization's memberships, users and invitations as they change; at first there are none. */
export function followMembers(organization: Organization) {
  const members$ = combineLatest([
    followLoaded(organization.$getMembersRelations()),
    followLoaded(organization.$getPersonnelList()),
  ]).pipe(
    map(([members, people]) => ({
      members: Object.fromEntries(members.map((member) => [member.$id, member])),
      users: people.filter((person) => person.isUser()),
      loadingMode: members.length ? LOADED : NO_DATA,
    })),
  )
  const invites$ = follow(organization.$getInvitesList()).pipe(map((invites) => ({ invites })))
  const start = { organization, loadingMode: undefined, members: {}, users: [], invites: [] }
  return merge(of(start), members$, invites$)
}
