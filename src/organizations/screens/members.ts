/*
 * Gathers what the members screen shows of one organization into a single stream. Each value is a
 * partial object that holds only the fields that have changed, and the controller copies it onto
 * itself. The first value clears all lists; after it the three sources report independently and in
 * no fixed order, so a user may appear before their membership.
 */
import { filter, map, merge, of } from 'rxjs'
import { LOADED, NO_DATA, NO_NETWORK } from '~/core-components/page/view-states'
import { sortByProperty } from '~/core-utilities/lists'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { isUser, type PeopleRecord } from '~/personnel/people-record'
import { organizationPeople } from '~/personnel/store/organization-people'
import { ViewMode } from '~/state/enums'
import { getShownMode } from '~/state/lists/list-state'
import type { ListStore } from '~/state/lists/list-turns'

export type Organization = InstanceNamed<'OrganizationDomain'>
export type Member = InstanceNamed<'OrgMemberDomain'>
export type Person = InstanceNamed<'PersonDomain'>
export type Invite = InstanceNamed<'OrganizationInviteDomain'>

/** In ms: thousands of members arrive one by one. */
const DRAW_INTERVAL = 100

/** An organization's memberships, users and invitations as they change; at first there are none. */
export function followMembers(store: ListStore, organization: Organization) {
  const members$ = followLoaded(organization.$getMembersRelations(), 0).pipe(
    throttleEnds(DRAW_INTERVAL),
    map((members) => ({
      members: Object.fromEntries(childrenOf(members).map((member) => [member.$id, member])),
    })),
  )
  // Held back while the people are loading, so `loadingMode` stays unset until there is something
  // to say.
  const users$ = organizationPeople.watch(store, organization.$id).pipe(
    filter((people) => getShownMode(people) !== ViewMode.LOADING),
    throttleEnds(DRAW_INTERVAL),
    map((people) => {
      // `filter` makes a new array, so the sorting below doesn't touch the store's list.
      const users: PeopleRecord[] = Object.values(people.list).filter(isUser)
      // No users after a successful reading means that there are none; after anything else the
      // network is blamed. With a single user the mode is `LOADED` either way.
      const emptyMode = people.mode === ViewMode.SUCCESS ? NO_DATA : NO_NETWORK
      return {
        users: users.sort(sortByProperty('name', true, true)),
        loadingMode: users.length ? LOADED : emptyMode,
      }
    }),
  )
  const invites$ = organization
    .$getInvitesList()
    .$toObservable({ throttle: 0 })
    .pipe(
      throttleEnds(DRAW_INTERVAL),
      map((invites) => ({ invites: childrenOf(invites) })),
    )
  // Empties the fields, so that nobody sees the former organization's people under the new one. It
  // has to be merged first, or it would wipe out parts that arrive at once.
  const start = { organization, loadingMode: undefined, members: {}, users: [], invites: [] }
  return merge(of(start), members$, users$, invites$)
}
