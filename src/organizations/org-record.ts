import type { AvatarRecord } from '~/core-components/marks/avatars'
import type { PeopleRecord } from '~/personnel/people-record'

/** An organization as the lists of the server give it. */
export interface OrgRecord extends AvatarRecord {
  id: string
  description?: string
  /** The point of contact. */
  poc?: PeopleRecord | null
  /** The member's own. */
  role?: string
  permissions?: { organization_access_view?: boolean }
}
