import type { Feature } from '../model/feature'

/** From the most to the least that a role may do. */
export const ROLES = ['owner', 'admin', 'power_user', 'user'] as const
export type Role = (typeof ROLES)[number]

interface Permission {
  /** The least role that has it. */
  from: Role
  /** The same for other kinds of tasks, by the prefix of the name. */
  also?: string[]
  /** Has a form of its own for finished work, which owners and admins have. */
  isLockable?: true
  /** Has a form for those who administrate the organization around a private item. */
  hasAdmin?: true
}

const TEMPLATE = 'template_'
const ASSET = 'asset_'

const PERMISSIONS: Record<string, Permission> = {
  organization_data_edit: { from: 'admin' },
  organization_access_view: { from: 'admin' },
  organization_access_edit: { from: 'admin' },
  organization_personnel_edit: { from: 'power_user' },
  organization_teams_edit: { from: 'power_user' },
  'organization_team-types_edit': { from: 'admin' },
  organization_forms_create: { from: 'power_user' },
  organization_assets_edit: { from: 'power_user' },
  organization_assets_delete: { from: 'admin' },
  'organization_data-tags_edit': { from: 'power_user' },
  'asset_data-tags_select': { from: 'user' },
  'asset_data-tags_edit': { from: 'power_user' },
  project_data_edit: { from: 'power_user' },
  project_data_delete: { from: 'admin', isLockable: true },
  project_assets_view: { from: 'user' },
  project_assets_create: { from: 'power_user', isLockable: true },
  project_assets_delete: { from: 'power_user', isLockable: true },
  project_assets_export: { from: 'power_user' },
  project_access_edit: { from: 'admin', hasAdmin: true },
  project_tasks_import: { from: 'power_user', isLockable: true },
  project_template_tasks_import: { from: 'power_user', isLockable: true },
  asset_project_tasks_import: { from: 'power_user', isLockable: true },
  project_tasks_view: { from: 'user' },
  project_template_tasks_view: { from: 'user' },
  asset_project_tasks_view: { from: 'user' },
  task_data_create: { from: 'power_user', also: [TEMPLATE, ASSET], isLockable: true },
  milestone_data_create: { from: 'power_user', also: [TEMPLATE], isLockable: true },
  milestone_data_delete: { from: 'power_user', also: [TEMPLATE], isLockable: true },
  task_fulfillments_view: { from: 'user', also: [TEMPLATE, ASSET] },
  task_data_edit: { from: 'power_user', also: [TEMPLATE, ASSET] },
  task_data_delete: { from: 'power_user', also: [TEMPLATE, ASSET], isLockable: true },
  task_requirements_create: { from: 'power_user', also: [TEMPLATE, ASSET], isLockable: true },
  task_access_view: { from: 'user', also: [ASSET] },
  task_access_edit: { from: 'admin', also: [ASSET], hasAdmin: true },
  task_schedule_edit: { from: 'power_user', also: [ASSET] },
  task_schedule_override: { from: 'admin', also: [ASSET] },
  task_status_submit: { from: 'user', also: [ASSET] },
  task_status_approve: { from: 'power_user', also: [ASSET] },
  requirement_data_edit: { from: 'power_user', also: [ASSET] },
  requirement_data_delete: { from: 'power_user', also: [TEMPLATE, ASSET], isLockable: true },
  requirement_submission_edit: { from: 'user', also: [ASSET], isLockable: true },
  requirement_approval_edit: { from: 'power_user', also: [ASSET], isLockable: true },
  fulfillment_submission_delete: { from: 'user', isLockable: true },
  fulfillment_approval_delete: { from: 'power_user', isLockable: true },
  fulfillment_archived_delete: { from: 'admin', isLockable: true },
}

/** Every permission name in all its forms, with the least role that has it. */
const NAMES: [name: string, from: Role][] = Object.entries(PERMISSIONS).flatMap(
  ([stem, { from, also = [], isLockable, hasAdmin }]) =>
    ['', ...also].flatMap((prefix): [string, Role][] => [
      [prefix + stem, from],
      ...(isLockable ? [[`${prefix}${stem}_locked`, 'admin'] as [string, Role]] : []),
      ...(hasAdmin ? [[`${prefix}${stem}_admin`, 'admin'] as [string, Role]] : []),
    ]),
)

const permissionsOf = (role: Role) =>
  Object.fromEntries(
    NAMES.filter(([, from]) => ROLES.indexOf(role) <= ROLES.indexOf(from)).map(([name]) => [
      name,
      true,
    ]),
  )

const nameOf = (id: string) => {
  const words = id.replace(/_/g, ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

const describe = (ids: readonly string[], name = (id: string) => id) =>
  Object.fromEntries(ids.map((id) => [id, { name: name(id), description: nameOf(id) }]))

/** A role has the same name everywhere; what it allows is kept for each kind of target. */
const SCOPES = ['', '-projects', '-tasks', '-asset-tasks']
const grants = Object.fromEntries(
  ROLES.map((role) => [role, { links: { permissions: permissionsOf(role) } }]),
)

const SYSTEM_RECORDS = {
  _roles: describe(ROLES, nameOf),
  '_roles-default': describe(ROLES, nameOf),
  _permissions: describe(NAMES.map(([name]) => name)),
  '_permissions-cache-versions': { organizations: 1, projects: 1, tasks: 1, 'asset-tasks': 1 },
  ...Object.fromEntries(SCOPES.map((scope) => [`_roles${scope}-meta`, grants])),
}

export const roles: Feature = {
  records: SYSTEM_RECORDS,
  nodes: Object.keys(SYSTEM_RECORDS).map((path) => ({
    path,
    read: ({ uid }) => uid !== '',
  })),
}
