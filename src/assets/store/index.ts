/*
 * Joins the asset list, the dialogs, the deletion and the loading of maps under 'assets', the key
 * from which the selectors read.
 */
import { defineSlice } from '~/state/define-slice'
import { createAssetRequestModal, updateAssetRequestModal } from './asset-dialogs'
import { reduxList } from './assets-projects-list'
import { deleteAssetRequest } from './delete-asset'
import { onMapsAllowed } from './maps-on-sign-in'

export const assetsSlice = defineSlice('assets', [
  reduxList,
  createAssetRequestModal,
  deleteAssetRequest,
  updateAssetRequestModal,
  onMapsAllowed,
])
