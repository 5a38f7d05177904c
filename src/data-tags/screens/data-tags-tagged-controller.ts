/*
 * Lets a user choose tags for a record and sends the choices together on save. Two live lists feed
 * it: the tags of the organization, which the filter narrows and orders for display, and the
 * record's own links, which are followed to know what it already bears. A tap only changes a wish.
 * Saving splits the wishes into tags to add and tags to remove, marks them as sent and calls apply
 * once for each way. A change that fails is forgotten as a wish, and its row gets an alert icon.
 */
import type angular from 'angular'
import { getOrganization } from '~/app/model/selectors'
import { stateGoBack, stateGoForward } from '~/app/navigation/router-actions'
import { WantedMembers } from '~/core-components/choosing/wanted-members'
import { type LoadingMode, PLACEHOLDER } from '~/core-components/page/view-states'
import { isFault, isRefusal, OFFLINE } from '~/core-utilities/failures'
import { bindToExit, blockPromise } from '~/core-utilities/misc'
import { sendChosen } from '~/core-utilities/send-chosen'
import { tellFailure, tellRefused } from '~/core-utilities/tell-save-failure'
import { buildLogger } from '~/data-tags/logger'
import type { Taggable } from '~/data-tags/taggable'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import type { RouteParams } from '~/platform/router-store'
import type { Services } from '~/platform/services'
import { LIST_PAUSE, observeCurrentTags } from './current-tags'
import type { DataTag } from './tag-lists'

const MAY_MANAGE = 'organization_data-tags_edit'

const logger = buildLogger('controllers')

/** Chooses the data tags that one record bears. */
export class DataTagsManageTaggedController {
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$permissions',
    '$toast',
    '$contextMenu',
    '$exceptionHandler',
    'FirebaseConnectionService',
    'DataTagDomain',
    'DataTagsService',
    'DataTagsManageTaggedFilter',
    '$stateParams',
    'taggable',
    'sourceName',
    'manageName',
  ]

  filteredList?: readonly DataTag[]
  /** Unset until the list is there. */
  loadingMode?: LoadingMode
  permissions: { canManage?: boolean } = {}
  private readonly wanted = new WantedMembers()
  /** As they were chosen: of a deleted tag nothing is left. */
  private readonly names = new Map<string, DataTag['name']>()
  /** The tags whose change has failed. */
  private readonly failed = new Set<string>()

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    $permissions: Pick<Services['$permissions'], 'bindOrg'>,
    private readonly $toast: Services['$toast'],
    private readonly $contextMenu: Services['$contextMenu'],
    private readonly report: Services['$exceptionHandler'],
    private readonly connection: Pick<Services['FirebaseConnectionService'], 'online'>,
    private readonly DataTagDomain: Services['DataTagDomain'],
    private readonly dialogs: Services['DataTagsService'],
    DataTagsManageTaggedFilter: Services['DataTagsManageTaggedFilter'],
    private readonly params: RouteParams,
    private readonly taggable: Taggable | null,
    /** The page that leads here. */
    private readonly sourceName: string,
    private readonly manageName: string,
  ) {
    // Without a record there is nothing to follow, so the page says so, goes back and sets up
    // neither the filter nor the exit check.
    if (!taggable) {
      $toast.showI18nMessage({
        messageId: 'data.tags.errors.failed.to.load.message',
        type: 'error',
      })
      this.goBack()
      return
    }
    $permissions.bindOrg($scope, this, { canManage: MAY_MANAGE })
    bindToExit($scope, () => this.hasWishes())
    const filter = DataTagsManageTaggedFilter(this, $scope)
    const { getTagLinksFilter$ } = filter.initFiltering({
      tags$: observeCurrentTags(store),
      links$: followLoaded(taggable.$getDataTagsList(), LIST_PAUSE),
      collection: taggable.$class.COLLECTION,
    })
    // The links arrive outside an AngularJS digest, so $applyAsync puts the change into one and
    // the rows are brought up to date. The subscription is handed to the filter, which keeps it
    // with its own.
    filter.addSubscription(
      getTagLinksFilter$().subscribe((links) =>
        $scope.$applyAsync(() => this.wanted.follow(links)),
      ),
    )
  }

  goBack = () => this.store.dispatch(stateGoBack({ state: this.sourceName }))

  manageTags = () =>
    this.store.dispatch(stateGoForward({ state: this.manageName, params: { ...this.params } }))

  create = blockPromise(() =>
    this.dialogs.createOrUpdateDataTag(null).catch(() => {
      // Nothing was saved.
    }),
  )

  openContext = blockPromise(() => {
    const organization = getOrganization(this.store.getState())
    // The permission is asked for one organization, so there is no menu before one is current.
    if (!organization) return
    const actions: angular.IPromise<never>[] = []
    this.$contextMenu.addActionByOrg(actions, organization.$id, {
      permission: MAY_MANAGE,
      action: {
        messageId: 'data.tags.manage.context.manage.label',
        action: () => void this.manageTags(),
      },
    })
    return this.$contextMenu
      .showByPermission({
        titleMessageId: 'data.tags.manage.context.title.label',
        cancelMessageId: 'defaults.context.cancel.label',
        actions,
      })
      .catch(() => {
        // Nothing was chosen.
      })
  })

  /**
   * Whatever send throws ends here as a log entry and a toast, so the promise of save resolves
   * even after a failure.
   */
  save = blockPromise(() =>
    this.send().catch((err) => {
      logger.warn({ err }, 'The tags of a record could not be saved')
      tellFailure(this.$toast, err)
    }),
  )

  toggleSelect = ({ $id, name }: DataTag) => {
    if (!$id) return
    this.names.set($id, name)
    this.wanted.toggle($id)
  }

  showPlaceholder() {
    return this.loadingMode === PLACEHOLDER
  }

  isExpected(id: string) {
    return this.wanted.isExpected(id)
  }

  /**
   * Parts that do not apply are falsy and filtered out. An expected tag with a description and no
   * change gives "asset-in-project item-with-description".
   */
  getItemClass({ $id, description }: DataTag) {
    const change = this.getChange($id)
    return [
      this.wanted.isExpected($id) && 'asset-in-project',
      change && `ChoiceRow_${change}`,
      description && 'item-with-description',
    ]
      .filter(Boolean)
      .join(' ')
  }

  getChange(id: string) {
    return this.wanted.getChange(id)
  }

  /** Of what a tap does. */
  getButtonIcon(id: string) {
    // A failure outranks the choice: the row shows the alert whether the tag is expected or not.
    if (this.failed.has(id)) return 'Alert'
    return this.wanted.isExpected(id) ? 'Close' : 'Plus'
  }

  /** Nothing while no change of the tag is on its way. */
  getProgressIcon(id: string) {
    // A tag on its way in gives "progress-asset-in-project", one on its way out
    // "progress-asset-not-in-project".
    if (!this.wanted.isSent(id)) return undefined
    return `progress-asset-${this.wanted.isExpected(id) ? 'in' : 'not-in'}-project`
  }

  /**
   * Asked by the exit check that the constructor sets up. Wishes for a record that is gone do not
   * count, as there is nothing left to save them on.
   */
  hasWishes() {
    if (this.taggable?.$isGone()) return false
    const { adding, removing } = this.wanted.list()
    return adding.length + removing.length > 0
  }

  private async send() {
    // Checked before anything is marked as sent, so the wishes stay as they are and a later save
    // can send them.
    if (!this.connection.online) throw OFFLINE
    const { adding, removing } = this.wanted.list()
    if (!adding.length && !removing.length) {
      await this.$toast.showMessage('You must select a tag first!', null, 'error')
      return
    }
    // Marked before the requests start, so that getProgressIcon has something to show while they
    // run.
    this.wanted.send([...adding, ...removing])
    const { DataTagDomain, taggable } = this
    // Both ways run side by side. Each call of apply handles its own failed requests, so a refused
    // removal does not keep the added tags from being told.
    await Promise.all([
      this.apply(adding, 'add', (ids) => DataTagDomain.tagInstance(taggable as Taggable, ids)),
      this.apply(removing, 'remove', (ids) =>
        DataTagDomain.unTagInstance(taggable as Taggable, ids),
      ),
    ])
  }

  /** A tag that was sent is done once the record's own list shows it. */
  private async apply(
    ids: string[],
    way: 'add' | 'remove',
    request: (ids: string[]) => PromiseLike<unknown>,
  ) {
    // When there are only tags to add or only tags to remove, the other call gets an empty list
    // and must neither make a request nor show a message.
    if (!ids.length) return
    // A refusal comes as a normal reply. It is thrown so that sendChosen meets it as a failure.
    const send = async (some: string[]) => {
      const reply = await request(some)
      if (isRefusal(reply)) throw reply
    }
    try {
      const refused = await sendChosen(ids, send)
      for (const { id, error } of refused) this.fail(id, way, error)
      tellRefused(
        this.$toast,
        refused.map(({ id, error }) => ({ name: this.names.get(id), error })),
      )
      // Of three tags with one refused the count is 2 and the toast reads "Tags Added!"; with one
      // left it is "Tag Added!", and with none there is no such toast.
      const count = ids.length - refused.length
      const done = way === 'add' ? 'Added!' : 'Removed!'
      if (count) this.$toast.showMessage(`${count > 1 ? 'Tags' : 'Tag'} ${done}`, null, 'info')
    } catch (error) {
      // An error that is not tied to single tags counts for all that were sent this way.
      for (const id of ids) this.fail(id, way, error)
      tellFailure(this.$toast, error)
    }
  }

  /**
   * Forgetting the id ends its wish, so the row no longer counts as sent. The set of failed ids
   * then gives it the alert icon.
   */
  private fail(id: string, way: 'add' | 'remove', error: unknown) {
    this.wanted.forget(id)
    this.failed.add(id)
    const [where, record] = [way === 'add' ? 'to' : 'from', this.taggable?.$id]
    // Only faults are reported; other errors are left to the toasts that apply shows.
    if (isFault(error))
      this.report(error, `Failed to ${way} dataTag ${id} ${where} taggable ${record}`)
  }
}
