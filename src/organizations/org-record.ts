/** A person as lists show them. */
interface PocRecord {
  id: string
  name?: string
  avc?: number
  avatar?: { url?: string }
}

/** An organization as the lists of the server give it. */
export interface OrgRecord {
  id: string
  name?: string
  description?: string
  /** The point of contact. */
  poc?: PocRecord | null
  avc?: number
  avatar?: { url?: string }
  /** The member's own. */
  role?: string
  permissions?: { organization_access_view?: boolean }
}
