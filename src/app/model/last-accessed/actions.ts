/*
 * Defines the actions that change the lists of what was last opened. Three replace a whole slice
 * of the state, the others put one entry in or take one out. Projects and assets are kept per
 * organization, so their adding and removing actions carry an orgId, which those for organizations
 * do without.
 */
import type { LastAccessedItem, LastAccessedList, UserPrefsState } from '~/app/model/model-state'
import { APP_MODEL_PREFIX } from '~/app/model/names'
import { defineAction } from '~/state/action'

const PREFIX = `@@${APP_MODEL_PREFIX}`

/** The lists of all organizations, by their ids. */
export type ListsByOrganization = UserPrefsState['lastAccessedProjects']

/**
 * Null records that nothing is selected now.
 */
type Entry = LastAccessedItem | null

/**
 * The state given replaces what was there, without merging.
 */
const initializing = <Lists>(name: string) =>
  defineAction(`${PREFIX}/INIT_LAST_ACCESSED_${name}`, (state: Lists) => ({ state }))

export const initLastAccessedOrganizations = initializing<LastAccessedList>('ORGANIZATIONS')
export const initLastAccessedProjects = initializing<ListsByOrganization>('PROJECTS')
export const initLastAccessedAssets = initializing<ListsByOrganization>('ASSETS')

export const addToLastAccessedOrganizations = defineAction(
  `${PREFIX}/ADD_TO_LAST_ACCESSED_ORGANIZATIONS`,
  (data: Entry) => ({ data }),
)
export const removeFromLastAccessedOrganizations = defineAction(
  `${PREFIX}/REMOVE_FROM_LAST_ACCESSED_ORGANIZATIONS`,
  (id: string) => ({ id }),
)

/**
 * One builder serves projects and assets, so their payloads stay alike and one reducer builder can
 * handle both.
 */
const adding = (name: string) =>
  defineAction(`${PREFIX}/ADD_TO_LAST_ACCESSED_${name}`, (orgId: string, data: Entry) => ({
    orgId,
    data,
  }))
const removing = (name: string) =>
  defineAction(`${PREFIX}/REMOVE_FROM_LAST_ACCESSED_${name}`, (orgId: string, id: string) => ({
    orgId,
    id,
  }))

export const addToLastAccessedProjects = adding('PROJECTS')
export const addToLastAccessedAssets = adding('ASSETS')
export const removeFromLastAccessedProjects = removing('PROJECTS')
export const removeFromLastAccessedAssets = removing('ASSETS')
