import type { AvatarRecord } from '~/core-components/marks/avatars'
import type { GeoPoint } from '~/core-utilities/location/coordinates'

/** An asset as the lists of the server give it. */
export interface AssetRecord extends AvatarRecord {
  id: string
  collection?: string
  /** The organization's own code for it. */
  identifier?: string
  geo?: GeoPoint | null
  tags?: readonly string[]
  metrics?: { projectsTotal?: number }
}
