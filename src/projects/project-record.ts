import type { AssetRecord } from '~/assets/asset-record'

/** A project as the lists of the server give it. */
export interface ProjectRecord {
  id: string
  name?: string
  description?: string
  status?: string
  /** The names of its data tags. */
  tags?: readonly string[]
  metrics?: { asset?: { assetProjectCount?: number } }
}

/** An asset within a project, as the lists of the server give it. */
export interface AssetProjectRecord {
  id: string
  collection?: string
  name?: string
  shortName?: string
  identifier?: string
  status?: string
  isArchived?: boolean
  tags?: readonly string[]
  asset?: AssetRecord
  metrics?: {
    reqCount?: number
    reqCancelled?: number
    reqSubmitted?: number
    reqApproved?: number
  }
}
