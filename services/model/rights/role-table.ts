/** From the most to the least that a role may do. */
export const ROLES = ['owner', 'admin', 'power_user', 'user'] as const
export type Role = (typeof ROLES)[number]

export const isRole = (name: unknown): name is Role => ROLES.some((role) => role === name)
/** Whether one role may do more than another; no role at all may do the least. */
export const isStronger = (role: Role, other: Role | null) =>
  other === null || ROLES.indexOf(role) < ROLES.indexOf(other)

interface Grant {
  /** The least role that has it. */
  from: Role
  /** The same for other kinds of tasks, by the prefix of the name. */
  also?: readonly string[]
  /** Has a form of its own for finished work, which owners and admins have. */
  isLockable?: true
  /** Has a form for those who administrate the organization around a private item. */
  hasAdmin?: true
}

const TEMPLATE = 'template_'
const ASSET = 'asset_'

const GRANTS = {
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
} as const satisfies Record<string, Grant>

type Grants = typeof GRANTS
type PrefixOf<Stem extends keyof Grants> = Grants[Stem] extends {
  also: readonly (infer Prefix extends string)[]
}
  ? Prefix | ''
  : ''

/** The permissions by name. Their forms for finished work and for admins are found where they count. */
export type Permission = { [Stem in keyof Grants]: `${PrefixOf<Stem>}${Stem}` }[keyof Grants]

/** Every permission name in all its forms, with the least role that has it. */
export const PERMISSIONS = new Map<string, Role>(
  Object.entries<Grant>(GRANTS).flatMap(([stem, { from, also = [], isLockable, hasAdmin }]) =>
    ['', ...also].flatMap((prefix): [string, Role][] => [
      [prefix + stem, from],
      ...(isLockable ? [[lockedForm(prefix + stem), 'admin'] as [string, Role]] : []),
      ...(hasAdmin ? [[adminForm(prefix + stem), 'admin'] as [string, Role]] : []),
    ]),
  ),
)

export function lockedForm(permission: string) {
  return `${permission}_locked`
}

export function adminForm(permission: string) {
  return `${permission}_admin`
}
