import { defineAction, makeActionCreator } from '~/state/action'
import type { LiveRecords, ModelRecords } from './model-state'
import { APP_MODEL_PREFIX } from './names'

const PREFIX = `@@${APP_MODEL_PREFIX}`

type RecordName = keyof ModelRecords

/** A field of the model holds an instance or null, never an id. */
export const getInstance = <Instance>(value: Instance | null | undefined) =>
  typeof value === 'object' ? value : null

const putting = <Name extends RecordName>(type: string, name: Name) =>
  defineAction(
    `${PREFIX}/${type}`,
    (instance?: ModelRecords[Name] | null) =>
      ({ [name]: getInstance(instance) }) as Pick<AssignedRecords, Name>,
  )

type AssignedRecords = { [Name in RecordName]: ModelRecords[Name] | null }

export const assignUserToModel = putting('ASSIGN_USER', 'user')
export const assignUserProfileToModel = makeActionCreator<Pick<AssignedRecords, 'userProfile'>>(
  PREFIX,
  'ASSIGN_USER_PROFILE',
)
export const assignOrganizationToModel = putting('ASSIGN_ORGANIZATION', 'organization')
export const assignOrganizationProfileToModel = putting('ASSIGN_ORGANIZATION_PROFILE', 'orgProfile')
export const assignProjectToModel = putting('ASSIGN_PROJECT', 'project')
export const assignAssetToModel = putting('ASSIGN_ASSET', 'asset')
export const assignAssetProjectToModel = putting('ASSIGN_ASSET_PROJECT', 'assetProject')

/** The organization is the same and only its data has changed: nothing follows from this. */
export const updateOrganizationInModel = putting('UPDATE_ORGANIZATION', 'organization')

/** What the row tells that was tapped: it shows until the records themselves have come. */
export type ListedRecords = Partial<LiveRecords>

const selecting = (type: string) =>
  defineAction(`${PREFIX}/${type}`, (id?: string | null, listed?: ListedRecords) => ({
    id: typeof id === 'string' ? id : null,
    ...(listed && { listed }),
  }))

/** Loads the record of that id and makes it the current one; null selects none. */
export const selectedOrganization = selecting('SELECTED_ORGANIZATION')
export const selectedProject = selecting('SELECTED_PROJECT')
export const selectedAsset = selecting('SELECTED_ASSET')

type Loaded = Partial<Omit<AssignedRecords, 'user' | 'userProfile'>>

/** Settled once a hydration has ended, one way or the other. */
export interface HydrationHandle {
  promise: PromiseLike<Loaded | undefined>
  resolve(records?: Loaded): void
  reject(reason: unknown): void
}

export interface AssetHydration {
  nextAstId?: string | null
  nextAssetProjectId?: string | null
  deferred?: HydrationHandle
}

export interface ProjectHydration extends AssetHydration {
  nextPrjId?: string | null
}

export interface OrganizationHydration extends ProjectHydration {
  userId?: string | null
  nextOrgId?: string | null
}

/** Moves the model to other records, from the organization, the project or the asset down. */
export const hydrateOrganization = defineAction(
  `${PREFIX}/HYDRATE_ORGANIZATION`,
  (next: OrganizationHydration = {}) => ({ ...next }),
)
export const hydrateProject = defineAction(
  `${PREFIX}/HYDRATE_PROJECT`,
  (next: ProjectHydration = {}) => ({ ...next }),
)
export const hydrateAsset = defineAction(
  `${PREFIX}/HYDRATE_ASSET`,
  (next: AssetHydration = {}) => ({
    ...next,
  }),
)

/** The model stays as it was. */
export const hydrationFailed = defineAction(
  `${PREFIX}/HYDRATION_FAILED`,
  (hydration: AssetHydration) => ({ hydration }),
)

/** The page on show names a record that has gone, or that the member may not see. */
export const recordNotFound = defineAction(`${PREFIX}/RECORD_NOT_FOUND`, () => ({}))

/** Why a record can't be the current one any more: it was deleted, or the member may not see it now. */
export type Loss = 'deleted' | 'closed'

const deleted = (type: string) =>
  defineAction(`${PREFIX}/${type}`, (id: string, loss?: Loss) => ({ id, loss }))

export const userDeleted = deleted('USER_DELETED')
export const organizationDeleted = deleted('ORGANIZATION_DELETED')
export const organizationProfileDeleted = deleted('ORGANIZATION_PROFILE_DELETED')
export const projectDeleted = deleted('PROJECT_DELETED')
export const assetDeleted = deleted('ASSET_DELETED')
export const assetProjectDeleted = deleted('ASSET_PROJECT_DELETED')

/** Opens the page of a record, which moves the model there first. */
export const navToEntity = makeActionCreator<{ id: string; collection: string }>(
  APP_MODEL_PREFIX,
  'NAV_TO_ENTITY',
)
