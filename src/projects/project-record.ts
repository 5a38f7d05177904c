import type { AssetRecord } from '~/assets/asset-record'

/** A project as the lists of the server give it. */
export interface ProjectRecord {
  id: string
  collection?: string
  name?: string
  description?: string
  status?: string
  /** Those that the member may set. */
  validStatuses?: readonly string[]
  isPrivate?: boolean
  /** The names of its data tags. */
  tags?: readonly string[]
  metrics?: { asset?: { assetProjectCount?: number } }
}

/** An asset within a project, as the lists of the server give it. */
export interface AssetProjectRecord {
  id: string
  collection?: string
  /** That of the project and of the asset. */
  name?: string
  /** That of the asset. */
  shortName?: string
  identifier?: string
  status?: string
  validStatuses?: readonly string[]
  isArchived?: boolean
  tags?: readonly string[]
  asset?: AssetRecord
  project?: ProjectRecord
  metrics?: {
    reqCount?: number
    reqCancelled?: number
    reqSubmitted?: number
    reqApproved?: number
  }
}
