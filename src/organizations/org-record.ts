import type { AvatarRecord } from '~/core-components/marks/avatars'

/** An organization as the lists of the server give it. */
export interface OrgRecord extends AvatarRecord {
  id: string
  description?: string
  /** The point of contact. */
  poc?: (AvatarRecord & { id: string }) | null
  /** The member's own. */
  role?: string
  permissions?: { organization_access_view?: boolean }
}
