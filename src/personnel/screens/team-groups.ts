/*
 * Gathers teams into groups by the id of their linked type. The teams are sorted first and a Map
 * keeps the order of insertion, so groups appear in the order of their first team.
 */
import { getLinkId } from '~/core-utilities/links'
import { peopleComparator } from '~/personnel/people-order'
import type { Services } from '~/platform/services'

type Team = InstanceType<Services['TeamDomain']>

export interface TeamGroup {
  typeId: string | null
  /** Its teams name it once their type has loaded. */
  type: Team['type']
  teams: Team[]
}

/** Teams by their types. */
export function groupTeams(teams: readonly Team[]) {
  const groups = new Map<string | null, TeamGroup>()
  for (const team of teams.toSorted(peopleComparator)) {
    // Null is a key like any other, so teams without a type id share one group.
    const typeId = getLinkId(team, 'type')
    const group = groups.get(typeId) ?? { typeId, type: team.type, teams: [] }
    group.teams.push(team)
    groups.set(typeId, group)
  }
  return [...groups.values()]
}
