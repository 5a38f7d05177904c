/*
 * Runs the page of the chosen asset: its menu, its data tags and its deletion. A subscription to
 * the store tells when the choice or the record changes, and the tag manager is then released or
 * bound to match. The tag manager works on this object itself, which is why the fields for tags
 * are declared here but filled from elsewhere. Menu, navigation and deletion read the store at the
 * moment they are used, so no copy of the record has to be kept up to date.
 */
import type angular from 'angular'
import { distinctUntilChanged, map } from 'rxjs'
import { getShownId } from '~/app/model/choices'
import { getAsset, getAssetModel, getOrganization } from '~/app/model/selectors'
import { stateGoForward } from '~/app/navigation/router-actions'
import { assetsStates } from '~/app/navigation/state-names'
import { askAndDeleteAsset } from '~/assets/deletion'
import { toStringStatic } from '~/assets/domain/asset'
import { ASSET_COLLECTION } from '~/assets/names'
import { createAssetRequestModal, updateAssetRequestModal } from '~/assets/store/asset-dialogs'
import { type MenuEntry, menuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { EDITING_GOES_ON, getFailureMessage } from '~/core-utilities/failures'
import { getAsLink } from '~/core-utilities/links'
import type { DataTagHost, TagManager } from '~/data-tags/panel'
import { withoutDigest } from '~/platform/digested-handlers'
import type { Services } from '~/platform/services'
import type { ReduxAction } from '~/state/action'

const MAY_EDIT = 'organization_assets_edit'

const VIEW_ACTIONS = {
  canEdit: MAY_EDIT,
  canSelectTags: 'asset_data-tags_select',
  canEditTags: 'asset_data-tags_edit',
}

/** Of the page that opens with an asset: what can be done with the asset itself, and with its tags. */
export class AssetHomeController implements DataTagHost {
  /**
   * In the order of the constructor's parameters, as Angular injects by position.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$popup',
    '$toast',
    '$permissions',
    'DataTagMixin',
    'timerExportService',
  ]

  /**
   * An arrow function, so that showMenu() keeps its controller when the view calls the handler.
   */
  readonly viewProps = withoutDigest({ onClickOptions: () => this.showMenu() })
  readonly tagManager: TagManager
  // Filled by the tag manager and its editors
  dataTagList: DataTagHost['dataTagList']
  dataTagResponses: DataTagHost['dataTagResponses']
  formApis: DataTagHost['formApis']
  /** By the names of `VIEW_ACTIONS`. */
  permissions: { [Name in keyof typeof VIEW_ACTIONS]?: boolean } = {}
  /** Whose tags the page is about; they come with its record. */
  private shownId: string | null = null
  /**
   * Whether the tags of shownId are bound. Later versions of the same record then bind nothing
   * again.
   */
  private isBound = false

  constructor(
    $scope: angular.IScope,
    readonly $ngRedux: Services['$ngRedux'],
    readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    $permissions: Services['$permissions'],
    DataTagMixin: Services['DataTagMixin'],
    private readonly times: Services['timerExportService'],
  ) {
    // Ahead of the subscription below, since a store that emits at once leads to followAsset(),
    // which needs the manager.
    this.tagManager = DataTagMixin(this, $scope)
    $permissions.bindOrg($scope, this, VIEW_ACTIONS)
    // Watches the id and the record together, because a choice can change the id before the new
    // record is there.
    const change$ = $ngRedux.state$.pipe(
      map((state) => [getShownId(state, 'asset'), getAsset(state)] as const),
      distinctUntilChanged(([id, asset], [nextId, next]) => id === nextId && asset === next),
    )
    // followAsset() reads the state again, so a run that was put off acts on the latest choice and
    // not on the one that caused it.
    $scope.$subscribeOnScope(change$, () => $scope.$applyAsync(() => this.followAsset()))
  }

  private followAsset() {
    const state = this.$ngRedux.getState()
    const id = getShownId(state, 'asset')
    // From "mast" to "roof" the old tags go at once, even while the record of "roof" is on its
    // way. The same happens when nothing is chosen any more. For the first asset destroy() runs
    // too, before anything was bound.
    if (id !== this.shownId) {
      this.tagManager.destroy()
      this.shownId = id
      this.isBound = false
    }
    const asset = getAsset(state)
    // Without a record the next change of the store brings another try.
    if (!asset || this.isBound) return
    this.tagManager.bindTags(asset)
    this.isBound = true
  }

  /** Leads to the choice of the asset's tags. */
  manageDataTags() {
    const asset = getAsset(this.$ngRedux.getState())
    if (!asset) return
    const params = { collection: ASSET_COLLECTION, id: asset.$id }
    this.$ngRedux.dispatch(stateGoForward({ state: assetsStates.assetsDataTagsTaggables, params }))
  }

  /** Whoever begins goes on at the first answer, also where a phone shows no more than the buttons. */
  editAssetData({ target }: Event) {
    this.tagManager.setEditMode()
    const panel = (target as Element).closest<HTMLElement>('.AssetTags')
    // Focusing would scroll by itself; that is held back so that the next line alone moves the
    // page, and no further than needed.
    panel?.focus({ preventScroll: true })
    panel?.scrollIntoView({ block: 'nearest' })
  }

  /** What could not be stored stays as it was entered. */
  saveAssetData() {
    // Failures end here: the promise is fulfilled either way, and the member is told by a toast.
    return this.tagManager.save().catch((error?: unknown) => {
      // Not reported, as the member simply goes on editing.
      if (error === EDITING_GOES_ON) return
      // A plain text as the reason gets the message about validation; other errors are turned into
      // a message by their kind, with a general one to fall back on.
      const messageId =
        typeof error === 'string'
          ? 'default.save.validation.message'
          : getFailureMessage(error, 'save.failed.message')
      this.$toast.showI18nMessage({ messageId, type: 'error' })
    })
  }

  showMenu() {
    // The menu opens for the organization, not for the asset; without one it stays shut.
    const target = getAsLink(getOrganization(this.$ngRedux.getState()))
    if (!target) return
    this.$ngRedux.dispatch(
      showRecordMenu(
        { titleMessageId: 'assets.home.context.title.label' },
        target,
        this.listEntries(),
      ),
    )
  }

  /** The page is left when the asset disappears, not before. */
  async deleteAsset() {
    // Read when the entry is chosen, not when the menu was built.
    const asset = getAsset(this.$ngRedux.getState())
    if (asset) await askAndDeleteAsset(this, { id: asset.$id, name: toStringStatic(asset) })
  }

  private listEntries(): MenuEntry[] {
    const state = this.$ngRedux.getState()
    const model = getAssetModel(state)
    // The action is made along with the menu, but dispatched only when its entry is chosen.
    const show = (action: ReduxAction) => () => void this.$ngRedux.dispatch(action)
    // Each part comes as a list and is spread into one. Editing and deleting get no handler as
    // long as their asset is not in the state.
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
      ...this.times.buildContextAction([], () => this.times.exportAsset()),
      ...menuEntry(
        'assets.home.context.delete.label',
        getAsset(state) ? () => this.deleteAsset() : undefined,
        'organization_assets_delete',
        { important: true },
      ),
    ]
  }
}
