import { getAsset, getAssetModel, getOrganization } from '~/app/model/selectors'
import { askAndDeleteAsset } from '~/assets/deletion'
import { toStringStatic } from '~/assets/domain/asset'
import { createAssetRequestModal, updateAssetRequestModal } from '~/assets/store/asset-dialogs'
import {
  type MenuEntry,
  menuEntry,
  showContextMenuByPermission,
} from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import { getAsLink } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import type { ReduxAction } from '~/state/action'

const MAY_EDIT = 'organization_assets_edit'

/** What the menu takes from a feature that the app may do without. */
interface TimerExport {
  exportAsset(): unknown
}

/** Of the page that opens with an asset: what can be done with the asset itself. */
export class AssetHomeController {
  static readonly $inject = ['$injector', '$ngRedux', '$popup']

  readonly viewProps = { onClickOptions: () => this.showMenu(), onClickOptions_wrap: false }

  constructor(
    private readonly $injector: Services['$injector'],
    readonly $ngRedux: Services['$ngRedux'],
    readonly $popup: Services['$popup'],
  ) {}

  showMenu() {
    const target = getAsLink(getOrganization(this.$ngRedux.getState()))
    if (!target) return
    this.$ngRedux.dispatch(
      showContextMenuByPermission({
        titleMessageId: 'assets.home.context.title.label',
        cancelMessageId: 'defaults.context.cancel.label',
        actions: this.listEntries().map((entry) => ({
          ...entry,
          ...(entry.permission && { target }),
        })),
      }),
    )
  }

  /** The page is left when the asset disappears, not before. */
  async deleteAsset() {
    const asset = getAsset(this.$ngRedux.getState())
    if (asset) await askAndDeleteAsset(this, { id: asset.$id, name: toStringStatic(asset) })
  }

  private listEntries(): MenuEntry[] {
    const state = this.$ngRedux.getState()
    const model = getAssetModel(state)
    const times =
      isWebBuild() &&
      this.$injector.has('timerExportService') &&
      this.$injector.get<TimerExport>('timerExportService')
    const show = (action: ReduxAction) => () => void this.$ngRedux.dispatch(action)
    return [
      ...menuEntry(
        'assets.home.context.create.label',
        show(createAssetRequestModal.actions.showModal()),
        MAY_EDIT,
      ),
      ...menuEntry(
        'default.edit.label',
        model && show(updateAssetRequestModal.actions.showModal({ model })),
        MAY_EDIT,
      ),
      ...menuEntry(
        'tasks.details.context.export.timer.label',
        times && (() => times.exportAsset()),
      ),
      ...menuEntry(
        'assets.home.context.delete.label',
        getAsset(state) ? () => this.deleteAsset() : undefined,
        'organization_assets_delete',
        { important: true },
      ),
    ]
  }
}
