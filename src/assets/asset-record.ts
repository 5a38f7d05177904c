import type { AvatarRecord } from '~/core-components/marks/avatars'

/** An asset as the lists of the server give it. */
export interface AssetRecord extends AvatarRecord {
  id: string
  collection?: string
  /** The organization's own code for it. */
  identifier?: string
  geo?: { properties?: { address?: string } }
  tags?: readonly string[]
  metrics?: { projectsTotal?: number }
}
