/*
 * Builds, when the module loads, the records that list the roles and permissions and say which
 * role may do what. The feature's nodes come from the keys of that same record map, so a path
 * added there gets the read rule too.
 */
import { everyone, type Feature, nobody, PERMISSIONS, ROLES, type Role } from '../model'

/**
 * Relies on ROLES running from the strongest role to the weakest. A permission whose `from` stands
 * at index 2 goes to roles 0 to 2; for role 3 its key is absent, not false.
 */
const permissionsOf = (role: Role) =>
  Object.fromEntries(
    [...PERMISSIONS]
      .filter(([, from]) => ROLES.indexOf(role) <= ROLES.indexOf(from))
      .map(([name]) => [name, true]),
  )

const nameOf = (id: string) => {
  // The g flag replaces every underscore, and just the first letter is raised: "power_user"
  // becomes "Power user".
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
  _permissions: describe([...PERMISSIONS.keys()]),
  '_permissions-cache-versions': { organizations: 1, projects: 1, tasks: 1, 'asset-tasks': 1 },
  ...Object.fromEntries(SCOPES.map((scope) => [`_roles${scope}-meta`, grants])),
}

export const roles: Feature = {
  records: SYSTEM_RECORDS,
  nodes: Object.keys(SYSTEM_RECORDS).map((path) => ({
    path,
    read: ({ uid }) => uid !== '',
  })),
  // Records link to roles.
  collections: [
    {
      name: '_roles',
      fields: {
        name: { type: 'text', isFixed: true },
        description: { type: 'prose', isFixed: true },
      },
      rights: { read: everyone, create: nobody, update: nobody, delete: nobody },
    },
  ],
}
