import { personnelStates } from '~/app/navigation/state-names'
import type { ContextAction, PermissionAction } from '~/core-components/overlays/context-menu'
import type { MessageKey } from '~/i18n/en'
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

const entry = (
  permission: string,
  messageId: MessageKey,
  action: () => void,
  more?: Partial<ContextAction>,
): PermissionAction => ({
  permission,
  action: { messageId, action, ...more } as ContextAction,
})

/** Adds people and teams, and leads to what the organization has for them. */
export const buildOptions = (
  teamTypes: readonly TeamType[],
  { createContact, createTeam, createTeamOfOtherType, goTo }: PersonnelActions,
) => {
  const manageTypes = () => goTo(personnelStates.teamTypesManage)
  return [
    entry(CONTACTS, 'personnel.home.context.person.add.label', createContact),
    ...teamTypes.slice(0, MAX_TEAMS_IN_CONTEXT_MENU).map((teamType) =>
      entry(TEAMS, 'personnel.home.context.team.add.label', () => createTeam(teamType), {
        messageParams: { teamType: teamType.name },
      }),
    ),
    // A first team needs a type, and the page of the types says so.
    ...(teamTypes.length
      ? []
      : [entry(TEAM_TYPES, 'personnel.home.context.team.first.label', manageTypes)]),
    ...(teamTypes.length > MAX_TEAMS_IN_CONTEXT_MENU
      ? [entry(TEAMS, 'personnel.home.context.team.list.add.label', createTeamOfOtherType)]
      : []),
    entry(TEAM_TYPES, 'personnel.home.context.teams.manage.types.label', manageTypes),
    entry(MEMBERS, 'personnel.home.context.members.manage.label', () =>
      goTo(personnelStates.membersManage),
    ),
  ]
}

/** What can be done with a row of the list: a member's profile goes with the membership. */
export function buildRecordOptions(record: PeopleRecord, { invite, remove }: PersonnelActions) {
  const deletion = { important: true }
  if (record.collection === TEAM_COLLECTION)
    return [
      entry(TEAMS, 'personnel.home.context.teams.delete.label', () => remove(record), {
        ...deletion,
        messageParams: { teamType: record.name ?? '' },
      }),
    ]
  if (record.aliasFor) return []
  return [
    entry(MEMBERS, 'personnel.home.context.person.invite.label', () => invite(record)),
    entry(CONTACTS, 'personnel.home.context.person.delete.label', () => remove(record), deletion),
  ]
}
