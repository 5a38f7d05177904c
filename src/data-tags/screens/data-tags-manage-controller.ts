/*
 * Runs the page on which the data tags of an organization are listed, created, edited and deleted.
 * The filter gets this controller as its view model and fills the list and the loading mode from
 * the stream of current tags. Nothing here edits the list after a change: the dialog and the
 * deletion act on the records, and the list is set through the filter alone.
 */
import type angular from 'angular'
import { stateGoBack } from '~/app/navigation/router-actions'
import { RowsAtWork } from '~/core-components/lists/rows-at-work'
import { LOSS } from '~/core-components/overlays/popup'
import { toMarkup, wrapBody } from '~/core-components/overlays/popup/popup-body'
import type { LoadingMode } from '~/core-components/page/view-states'
import { getDeletionMessage } from '~/core-utilities/failures'
import { blockPromise } from '~/core-utilities/misc'
import { buildLogger } from '~/data-tags/logger'
import type { RouteParams } from '~/platform/router-store'
import type { Services } from '~/platform/services'
import { observeCurrentTags } from './current-tags'
import type { DataTag } from './tag-lists'

const logger = buildLogger('controllers')

const ignoreCancelling = () => {
  // Nothing was saved.
}

/** The data tags of an organization, and what can be done with them. */
export class DataTagsManageController {
  /**
   * AngularJS passes these by position, so their order has to match the parameters of the
   * constructor.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$popup',
    '$toast',
    'DataTagsService',
    'DataTagsManageFilter',
    '$stateParams',
    'manageTaggablesName',
  ]

  filteredList?: readonly DataTag[]
  /** Unset until the list is there. */
  loadingMode?: LoadingMode
  readonly working = new RowsAtWork()

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    private readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    private readonly dialogs: Services['DataTagsService'],
    DataTagsManageFilter: Services['DataTagsManageFilter'],
    private readonly params: RouteParams,
    /** The page that leads here. */
    private readonly manageTaggablesName: string,
  ) {
    DataTagsManageFilter(this, $scope).initFiltering(observeCurrentTags(store))
  }

  goBack = () =>
    this.store.dispatch(
      stateGoBack({ state: this.manageTaggablesName, params: { ...this.params } }),
    )

  create = blockPromise(() => this.open(null))
  edit = blockPromise((tag: DataTag) => this.open(tag))

  remove = blockPromise(async (tag?: DataTag) => {
    if (!tag) return
    // The lines become the markup of the popup, so the name goes through toMarkup before it is put
    // in bold.
    const lines = [
      'Are you sure you want to delete',
      `<b>${toMarkup(String(tag))}</b>?`,
      'This will delete all uses of this data tag.',
    ]
    const isConfirmed = await this.$popup.confirm({
      title: 'Delete Data Tag',
      template: wrapBody(lines.join('\n')),
      cssClass: LOSS,
    })
    if (!isConfirmed) return
    // The row counts as at work while the deletion runs. A failure is caught here and told in a
    // toast, so remove does not reject because of it.
    await this.working.during(tag, tag.$delete()).catch((error) => this.tellFailure(tag, error))
  })

  /**
   * With null the dialog makes a new tag. Closing it without a save rejects, which is turned into
   * a normal end here.
   */
  private open(tag: DataTag | null) {
    return this.dialogs.createOrUpdateDataTag(tag).catch(ignoreCancelling)
  }

  private tellFailure(tag: DataTag, err: unknown) {
    logger.warn({ err }, 'A data tag could not be deleted')
    this.$toast.showI18nMessage({
      messageId: getDeletionMessage(err),
      messageParams: { label: String(tag) },
      type: 'error',
    })
  }
}
