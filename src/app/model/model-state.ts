import type { GeoPoint } from '~/core-utilities/location/coordinates'
import type { InstanceNamed } from '~/domain/entities'
import type { ReduxObservableItemState } from '~/state/items/item-state'

/** The records that every screen works in. */
export interface ModelRecords {
  asset: InstanceNamed<'AssetDomain'>
  /** Joins the current asset to the current project. */
  assetProject: InstanceNamed<'AssetProjectDomain'>
  organization: InstanceNamed<'OrganizationDomain'>
  /** The user's person record in the current organization. */
  orgProfile: InstanceNamed<'PersonDomain'>
  project: InstanceNamed<'ProjectDomain'>
  user: InstanceNamed<'UserDomain'>
  /** The user's own person record, which has the user's id. */
  userProfile: InstanceNamed<'PersonDomain'>
}

/** What the REST API tells of a current record. */
interface LiveRecord {
  id: string
  name?: string
}

interface LiveWork extends LiveRecord {
  collection?: string
  status?: string
  /** Those that the member may set. */
  validStatuses?: readonly string[]
}

/** The current records as the REST API gives them, which say more than the instances do. */
export interface LiveRecords {
  assetProject: LiveWork & {
    shortName?: string
    asset?: LiveRecord & { identifier?: string }
    project?: LiveRecord & { description?: string }
    tags?: readonly string[]
    metrics?: Record<string, unknown>
  }
  asset: LiveRecord & { identifier?: string; geo?: GeoPoint | null }
  organization: LiveRecord
  orgProfile: LiveRecord
  project: LiveWork & { description?: string; isPrivate?: boolean }
}

export type LiveItemName = keyof LiveRecords

export type ModelState = { [Name in keyof ModelRecords]: ModelRecords[Name] | null } & {
  observables: { [Name in LiveItemName]: ReduxObservableItemState<LiveRecords[Name]> }
}

export interface LastAccessedItem {
  id: string
  label: string | null
}

/** The latest first. A null at its head says that nothing is selected now. */
export type LastAccessedList = readonly (LastAccessedItem | null)[]

/** What the member worked in last; projects and assets by the id of their organization. */
export interface UserPrefsState {
  lastAccessedOrganizations: LastAccessedList
  lastAccessedProjects: Readonly<Record<string, LastAccessedList | undefined>>
  lastAccessedAssets: Readonly<Record<string, LastAccessedList | undefined>>
}

declare module '~/state/root-state' {
  interface RootState {
    model: ModelState
    userPrefs: UserPrefsState
  }
}
