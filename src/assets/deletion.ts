/*
 * Binds the shared deletion flow to assets and their delete request.
 */
import { buildDeletion } from '~/projects/deletion'
import { deleteAssetRequest } from './store/delete-asset'

export const askAndDeleteAsset = buildDeletion('Delete Asset', 'DELETE', deleteAssetRequest)
