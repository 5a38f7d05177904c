import { personnelStates } from '~/app/navigation/state-names'
import { menuEntry } from '~/core-components/overlays/context-menu'
import { TEAM_COLLECTION } from '~/personnel/names'
import type { PeopleRecord } from '~/personnel/people-record'
import type { Services } from '~/platform/services'

export type TeamType = InstanceType<Services['TeamTypeDomain']>

/** What the menus of the personnel page can do. */
export interface PersonnelActions {
  createContact(): void
  createTeam(teamType: TeamType): void
  createTeamOfOtherType(): void
  goTo(state: string): void
  invite(contact: PeopleRecord): void
  remove(record: PeopleRecord): void
}

const CONTACTS = 'organization_personnel_edit'
const TEAMS = 'organization_teams_edit'
const TEAM_TYPES = 'organization_team-types_edit'
const MEMBERS = 'organization_access_edit'

/** Further types of teams stand behind one entry for all. */
const MAX_TEAMS_IN_CONTEXT_MENU = 3

const IMPORTANT = { important: true }

/** Adds people and teams, and leads to what the organization has for them. */
export const buildOptions = (
  teamTypes: readonly TeamType[],
  { createContact, createTeam, createTeamOfOtherType, goTo }: PersonnelActions,
) => {
  const manageTypes = () => goTo(personnelStates.teamTypesManage)
  return [
    ...menuEntry('personnel.home.context.person.add.label', createContact, CONTACTS),
    ...teamTypes.slice(0, MAX_TEAMS_IN_CONTEXT_MENU).flatMap((teamType) =>
      menuEntry('personnel.home.context.team.add.label', () => createTeam(teamType), TEAMS, {
        messageParams: { teamType: teamType.name },
      }),
    ),
    // A first team needs a type, and the page of the types says so.
    ...menuEntry(
      'personnel.home.context.team.first.label',
      !teamTypes.length && manageTypes,
      TEAM_TYPES,
    ),
    ...menuEntry(
      'personnel.home.context.team.list.add.label',
      teamTypes.length > MAX_TEAMS_IN_CONTEXT_MENU && createTeamOfOtherType,
      TEAMS,
    ),
    ...menuEntry('personnel.home.context.teams.manage.types.label', manageTypes, TEAM_TYPES),
    ...menuEntry(
      'personnel.home.context.members.manage.label',
      () => goTo(personnelStates.membersManage),
      MEMBERS,
    ),
  ]
}

/** What can be done with a row of the list: a member's profile goes with the membership. */
export function buildRecordOptions(record: PeopleRecord, { invite, remove }: PersonnelActions) {
  const removeRecord = () => remove(record)
  if (record.collection === TEAM_COLLECTION)
    return menuEntry('personnel.home.context.teams.delete.label', removeRecord, TEAMS, {
      ...IMPORTANT,
      messageParams: { teamType: record.name ?? '' },
    })
  if (record.aliasFor) return []
  return [
    ...menuEntry('personnel.home.context.person.invite.label', () => invite(record), MEMBERS),
    ...menuEntry('personnel.home.context.person.delete.label', removeRecord, CONTACTS, IMPORTANT),
  ]
}
