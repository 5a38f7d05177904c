import type { Context } from './feature'
import type { Role } from './rights/role-table'

/** The sample company while it is made: each feature adds to what the ones before it brought. */
export interface SampleCompany {
  /** The id of the organization. */
  orgId: string
  /** Its member of a role, as they would ask the server; by default its owner. */
  as: (role?: Role) => Context
  /** The person that stands for that member in the organization. */
  profileOf: (role: Role) => string
  /** Runs a command of the queue as the app would send it. */
  run: (method: string, input: object, role?: Role) => Record<string, string>
  /** The id of a record by its name. */
  find: (collection: string, name: string) => string
}
