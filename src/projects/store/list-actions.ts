/*
 * Provides the list actions for projects, prefixed with their collection, and passes on those of
 * the asset list under a longer name.
 */
import { PROJECT_COLLECTION } from '~/projects/names'
import { buildListActions } from '~/state/lists/list-actions'
import { reduxList } from './asset-project-list'

export const projectListActions = buildListActions({ prefix: `@@${PROJECT_COLLECTION}` })
export const { actions: assetProjectListActions } = reduxList
