import { assignAssetToModel } from '~/app/model/actions'
import { blockPromise } from '~/core-utilities/misc'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { CreateAssetApi } from './create-asset-controller'

/** Creates an asset in a dialog, and makes it the current one. */
export class AssetsCreateController {
  static readonly $inject = ['$ngRedux', '$toast', '$modal']

  /** Filled by the form. */
  readonly assetEditor: CreateAssetApi = {}

  constructor(
    private readonly store: Services['$ngRedux'],
    private readonly $toast: Services['$toast'],
    private readonly $modal: ModalHandle,
  ) {}

  /** After a failure the dialog stays, with what was typed. */
  save = blockPromise(async () => {
    const asset = await this.assetEditor.save?.()
    if (!asset) throw new Error('The form for a new asset is not there yet')
    this.$toast.showMessage('New Asset Saved!', null, 'info')
    this.store.dispatch(assignAssetToModel(asset))
    this.$modal.hide(asset)
  })

  cancel = blockPromise(() => this.$modal.cancel())
}

/** Opens over any page: `$modal.show(createAssetDialog)` promises the new asset. */
export const createAssetDialog = {
  template: `
    <form-dialog header="{{ ::'assets.create.header.label' | translate }}"
      on-save="createAsset.save()" on-cancel="createAsset.cancel()">
      <create-asset expose-api="createAsset.assetEditor"></create-asset>
    </form-dialog>`,
  controller: 'AssetsCreateController',
  controllerAs: 'createAsset',
}
