/*
 * Lets a user mark assets that should join or leave the current project and sends the marks on
 * Save, or creates a new asset and adds that one. The constructor subscribes to the collections
 * and rights; their values are stored in fields inside a digest, after which draw() rebuilds
 * listProps from the fields and marks. A click sets a mark in wanted, send() flags it as under
 * way, and a refusal forgets it. Save runs through update() or createAndAdd(), which both end in
 * send(); what they throw lands in report().
 */
import type angular from 'angular'
import { combineLatest, filter, map, type Observable, take } from 'rxjs'
import { constructAssetProjectId } from '~/app/model/asset-project-id'
import { getOrganization, getProject } from '~/app/model/selectors'
import { BY_ITSELF, stateGoBack } from '~/app/navigation/router-actions'
import { projectStates } from '~/app/navigation/state-names'
import { ASSET_COLLECTION } from '~/assets/names'
import type { CreateAssetApi } from '~/assets/screens/create-asset/create-asset-controller'
import {
  organizationPermissions$,
  projectPermissions$,
} from '~/auth/permissions/component-permissions'
import { WantedMembers } from '~/core-components/choosing/wanted-members'
import { whenLocked } from '~/core-components/overlays/context-menu'
import { confirmByWord } from '~/core-components/overlays/popup'
import { LOADED, type LoadingMode } from '~/core-components/page/view-states'
import { EDITING_GOES_ON, isFault, OFFLINE } from '~/core-utilities/failures'
import { nameSome } from '~/core-utilities/lists'
import { bindToExit, blockPromise } from '~/core-utilities/misc'
import { followEdit } from '~/core-utilities/running-edits'
import { tellFailure, tellRefused } from '~/core-utilities/tell-save-failure'
import type { InstanceNamed } from '~/domain/entities'
import type { Services } from '~/platform/services'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'
import { isErrorViewMode, ViewMode } from '~/state/enums'
import { askToRetry } from '~/state/requests/save-failures'
import type { ChoiceMarks } from './asset-choice-list'
import { openAssetCollections, readAgain, showNewAsset } from './asset-collections'
import type { AssetChoice, ManageAssetsFilterVm } from './manage-assets-filter'
import type { ProjectMembers } from './project-assets-filter'

type Asset = InstanceNamed<'AssetDomain'>
type Organization = InstanceNamed<'OrganizationDomain'>
type Project = InstanceNamed<'ProjectDomain'>

/**
 * Shaped like failed responses, so that a refusal decided here takes the same way through
 * tellRefused() and tellFailure() as one that a request brings back.
 */
const LOCKED = { status: 423 }
const FORBIDDEN = { status: 403 }

/**
 * Also the mark by which report() recognizes this error and shows its text as it stands.
 */
const NO_PROJECT = 'Error! Unable to load your project!'

/** Takes assets into the current project and out of it, many at a time. */
export class ProjectsManageAssetsController implements ManageAssetsFilterVm {
  /**
   * The order must match the constructor's parameters, because AngularJS injects by position.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$popup',
    '$toast',
    '$translate',
    '$exceptionHandler',
    'FirebaseConnectionService',
    'parentStatusService',
    'FirebaseUtil',
    'ProjectsManageAssetsFilterMixin',
  ]

  /** The form for a new asset is shown. */
  newAsset = false
  /** Filled by that form. */
  assetEditor: CreateAssetApi = {}
  /** What stands in that form is being saved. */
  isCreating = false
  /**
   * Takes the organization's right to edit assets and the project's right to add them, since a new
   * asset goes straight into the project.
   */
  canCreate = false
  /** Unset until it is known which assets the project has. */
  assetProjectFilter?: ProjectMembers
  /**
   * Written by the filter: undefined until the first list of assets has come, and getMode() counts
   * that as loading.
   */
  loadingMode?: LoadingMode
  listProps

  private readonly wanted = new WantedMembers()
  /** How the reading of all assets goes. */
  private readMode: ViewMode = ViewMode.LOADING
  /**
   * While this is false, an empty list means loading and not that there are no assets.
   */
  private areAllRead = false
  /** Until then finished work, which is locked, looks like any other. */
  private areStatusesKnown = false
  /**
   * Asked before the form is opened or closed too, not just on leaving the page.
   */
  private readonly mayLeave: () => boolean
  /** Since the last press on Save. */
  private isLeft = false
  /**
   * A missing value means not known yet: it forbids the toggle, but does not make the page leave
   * as false on both does.
   */
  private rights: { canAdd?: boolean; canRemove?: boolean } = {}
  /** What the marked assets are called: a search may hide them. */
  private readonly names = new Map<string, string>()

  /**
   * Sets listProps before anything is subscribed, because draw() reads the choices from it and
   * carries its handlers over.
   */
  constructor(
    private readonly $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    readonly $popup: Services['$popup'],
    readonly $toast: Services['$toast'],
    readonly $translate: Services['$translate'],
    private readonly $exceptionHandler: Services['$exceptionHandler'],
    private readonly connection: Pick<Services['FirebaseConnectionService'], 'online'>,
    private readonly locks: Services['parentStatusService'],
    private readonly database: Pick<Services['FirebaseUtil'], 'read'>,
    buildFilter: Services['ProjectsManageAssetsFilterMixin'],
  ) {
    this.listProps = {
      choices: [] as readonly AssetChoice[],
      marks: this.getMarks(),
      mode: ViewMode.LOADING as ViewMode,
      hasAssets: false,
      onToggle: (_event: unknown, id?: string) => {
        if (!id || !this.canToggle(id)) return
        // Stored at the click, while the row is among the choices; mayRemove() and refuse() read
        // it later. An id that is not found there gets an empty name.
        this.names.set(id, this.listProps.choices.find(({ $id }) => $id === id)?.label ?? '')
        this.wanted.toggle(id)
        this.draw()
      },
      onRetry: () => readAgain(store),
    }
    const filters = buildFilter(this, $scope)
    // Waits until organization and project are both there, then binds the page to that pair: after
    // take(1) a later change in the store opens no other collections.
    const ready$ = store.state$.pipe(
      map((state) => [getOrganization(state), getProject(state)] as const),
      filter((both): both is [Organization, Project] => both.every(Boolean)),
      take(1),
    )
    $scope.$subscribeOnScope(ready$, ([organization, project]) => {
      const collections = openAssetCollections(store, organization, project)
      const lists = filters.initFiltering(collections.assets, collections.assetProjects)
      // Puts each value into the next digest, so that one arriving in the middle of a digest
      // starts no second one, and draws after it. The parameter take hides the rxjs operator of
      // that name in here.
      const follow = <Value>(values$: Observable<Value>, take: (value: Value) => void) =>
        filters.addSubscription(
          values$.subscribe((value) =>
            $scope.$applyAsync(() => {
              take(value)
              this.draw()
            }),
          ),
        )
      // The filter queues its write to assetProjectFilter before it passes the members on, so
      // canToggle() and wanted go by the same members when this draws.
      follow(lists.getAssetProjectList$(), (members) => this.wanted.follow(members))
      follow(lists.getFilteredList$(), (choices) => {
        this.listProps.choices = choices
      })
      follow(collections.mode$, (mode) => {
        this.readMode = mode
      })
      follow(collections.areAllRead$, (areAllRead) => {
        this.areAllRead = areAllRead
      })
      follow(collections.areStatusesKnown$, (areKnown) => {
        this.areStatusesKnown = areKnown
      })
    })
    this.followRights($scope)
    this.mayLeave = bindToExit(
      $scope,
      () => this.isDirty(),
      () => {
        // From now on saveOn() offers another try when the creation fails, instead of passing the
        // error on.
        this.isLeft = true
      },
    )
  }

  goBack = () =>
    this.store.dispatch(stateGoBack({ state: projectStates.projectsAssetProjectsList }))

  /**
   * Asks first, because the switch drops the marks. Marks left behind would still count in
   * isDirty() while the form is shown.
   */
  toggleNewAsset() {
    if (!this.mayLeave()) return
    this.wanted.drop()
    this.newAsset = !this.newAsset
    this.draw()
  }

  /**
   * Errors that stop the whole save are caught here. Rejections for single assets do not get this
   * far, as apply() collects them.
   */
  save = blockPromise(async () => {
    try {
      await (this.newAsset ? this.createAndAdd() : this.update())
    } catch (error) {
      this.report(error)
    }
  })

  /**
   * Read from the store at each use, so after a wait it is the project that is current then.
   * createAndAdd() therefore holds on to the one it began with.
   */
  private get project() {
    return getProject(this.store.getState())
  }

  /**
   * Unsaved work is a form that was begun, or at least one mark. A form that is just being saved
   * does not count, so leaving at that time raises no question about it.
   */
  isDirty() {
    if (!this.project) return false
    if (this.newAsset && !this.isCreating && this.assetEditor.isBegun?.()) return true
    const { adding, removing } = this.wanted.list()
    return adding.length + removing.length > 0
  }

  /**
   * Nothing is decided until both sources have answered once, as combineLatest waits for them.
   * Later changes, such as the project getting locked, run through the same steps again.
   */
  private followRights($scope: angular.IScope) {
    const rights$ = combineLatest([
      organizationPermissions$({ canCreate: 'organization_assets_edit' }),
      projectPermissions$(({ projectIsLocked }) => ({
        canAdd: whenLocked(Boolean(projectIsLocked), 'project_assets_create'),
        canRemove: 'project_assets_delete',
      })),
    ])
    $scope.$subscribeOnScope(rights$, ([inOrganization, inProject]) =>
      $scope.$applyAsync(() => {
        this.rights = inProject.permissions
        const { canAdd, canRemove } = this.rights
        // Comparing with true makes a right that is still undefined count as refused.
        this.canCreate = inOrganization.permissions.canCreate === true && canAdd === true
        // A right that is not known yet, as without a network, sends nobody away.
        if (this.project && canAdd === false && canRemove === false) this.leave()
        this.draw()
      }),
    )
  }

  private leave() {
    this.$toast.showI18nMessage({
      messageId: 'view.permission.denied.message',
      i18nMessageParams: { viewName: 'projects.assets.manage.header.label' },
      type: 'warning',
    })
    const state = projectStates.projectsAssetProjectsList
    this.store.dispatch(stateGoBack({ state, options: BY_ITSELF }))
  }

  /** Goes by what the project has now: a wish can always be taken back. */
  private canToggle(id: string) {
    // Nothing can be toggled before the members are known or while the asset is being sent. An
    // asset outside needs canAdd, a member needs canRemove and work that is not locked. An outside
    // asset marked for adding is still no member, so unmarking it asks for canAdd again.
    if (!this.assetProjectFilter || this.wanted.isSent(id)) return false
    if (!this.wanted.isMember(id)) return this.rights.canAdd === true
    const status = this.assetProjectFilter[id]
    const canRemove = this.rights.canRemove === true && this.areStatusesKnown
    return canRemove && !this.locks.isAssetProjectLocked({ status })
  }

  /**
   * A new object at each call lets the list see a change even if only marks have changed. Its
   * functions look into wanted when they are called, not when they are made.
   */
  private getMarks(): ChoiceMarks {
    return {
      isExpected: (id) => this.wanted.isExpected(id),
      getChange: (id) => this.wanted.getChange(id),
      isSent: (id) => this.wanted.isSent(id),
      canToggle: (id) => this.canToggle(id),
    }
  }

  /**
   * An error outranks rows that are there, and rows outrank loading: three rows with more to come
   * give SUCCESS. A search without hits gives NO_DATA once all is read; hasAssets then tells it
   * from an organization without assets.
   */
  private getMode() {
    if (isErrorViewMode(this.readMode)) return this.readMode
    if (this.listProps.choices.length) return ViewMode.SUCCESS
    // Whoever misses one that is still to come creates it again.
    const isLoading = !this.areAllRead || this.loadingMode === undefined
    return isLoading ? ViewMode.LOADING : ViewMode.NO_DATA
  }

  /**
   * Has to follow each change of a mark or of a field read here, since the list gets its props
   * from this copy.
   */
  private draw() {
    this.listProps = {
      ...this.listProps,
      mode: this.getMode(),
      hasAssets: this.loadingMode === LOADED,
      marks: this.getMarks(),
    }
    // What is sent waits for answers first, and goes on outside of a digest.
    this.$scope.$applyAsync()
  }

  private async createAndAdd() {
    // An asset that could not be added afterwards would be in no project.
    const project = this.demandProject()
    // canCreate does not tell why it is false, so the lock of the project decides between the two
    // answers.
    if (!this.canCreate) throw this.locks.isProjectLocked() ? LOCKED : FORBIDDEN
    const asset = await this.create()
    showNewAsset(this.store, asset)
    // No click has stored this name, and refuse() needs it if the adding fails.
    this.names.set(asset.$id, String(asset))
    // Older marks go first, so that only the new asset is handed to send().
    this.wanted.drop()
    this.wanted.add(asset.$id)
    // Reset before the adding, because the asset exists by now and a failure below does not undo
    // its creation.
    this.assetEditor.reset?.()
    await this.send(project, this.wanted.list())
  }

  private async create() {
    const model = this.assetEditor.getModel?.()
    if (!model) throw new Error('The form for a new asset is not there yet')
    // Both flags are set before the saving starts: isDirty() ignores the form from here on, and
    // having left during an earlier attempt does not count for this one.
    this.isCreating = true
    this.isLeft = false
    try {
      // The await matters: without it, finally would clear isCreating while the saving is still
      // running.
      return await followEdit({ id: model.$id, collection: ASSET_COLLECTION }, this.saveOn(model))
    } finally {
      this.isCreating = false
      this.draw()
    }
  }

  /** Whoever has left meanwhile was not asked about what is being saved, so it must not get lost. */
  private async saveOn(model: Asset): Promise<Asset> {
    try {
      const asset = await this.assetEditor.save?.()
      if (!asset) throw new Error('The asset was not created')
      return asset
    } catch (error) {
      // While the user is still here the error goes up to report(). After leaving, the method
      // calls itself again once askToRetry() resolves; if that rejects, its error ends the
      // attempts.
      if (!this.isLeft) throw error
      await askToRetry(this, String(model))
      return this.saveOn(model)
    }
  }

  /**
   * Checks rights and project twice, because mayRemove() waits for counts and perhaps for an
   * answer. The first pass keeps assets that cannot be removed out of the question; the second
   * catches what changed in the meantime.
   */
  private async update() {
    this.demandProject()
    if (!this.isDirty()) {
      await this.$toast.showMessage('You must select an asset first!', null, 'error')
      return
    }
    if (!(await this.mayRemove(this.listAllowed().removing))) return
    // Others go on working while a question is read.
    await this.send(this.demandProject(), this.listAllowed())
  }

  /** Drops the marks that nobody could set any more, as of work that was finished since. */
  private listAllowed() {
    // With a and b to add and c to remove, where c was locked since, refuse() forgets c and tells
    // LOCKED. The list is then read again and holds a and b.
    const { adding, removing } = this.wanted.list()
    const refused = [...adding, ...removing].filter((id) => !this.canToggle(id))
    const isLocked = (id: string) =>
      this.locks.isAssetProjectLocked({ status: this.assetProjectFilter?.[id] })
    this.refuse(refused.map((id) => ({ id, error: isLocked(id) ? LOCKED : FORBIDDEN })))
    return this.wanted.list()
  }

  /** Asks once for all assets whose tasks here would go with them. */
  private async mayRemove(ids: readonly string[]) {
    // Counts of 0, 2 and 5 put the second and third asset into one question with the plural title;
    // without any tasks the answer is true at once. If one count cannot be read, Promise.all
    // rejects and nothing is sent.
    const counts = await Promise.all(ids.map((id) => this.countTasks(id)))
    const names = ids.flatMap((id, index) => (counts[index] ? (this.names.get(id) ?? []) : []))
    if (!names.length) return true
    const title = names.length > 1 ? 'Remove Assets' : 'Remove Asset'
    return confirmByWord(this, 'REMOVE', { title, name: nameSome(names) })
  }

  /**
   * Reads a stored count instead of the tasks themselves. A missing count is treated like zero by
   * mayRemove().
   */
  private countTasks(id: string) {
    const assetProject = constructAssetProjectId(this.project?.$id ?? '', id)
    return this.database.read([
      `${ASSET_PROJECT_COLLECTION}-metrics`,
      assetProject,
      'data/taskCount',
    ])
  }

  private async send(project: Project, { adding, removing }: ReturnType<WantedMembers['list']>) {
    // Flagged and drawn before the first request, so that canToggle() blocks these rows while they
    // are under way.
    this.wanted.send([...adding, ...removing])
    this.draw()
    const [added, removed] = await Promise.all([
      this.apply(adding, 'add', (id) => project.addAsset(id)),
      this.apply(removing, 'remove', (id) => project.removeAsset(id)),
    ])
    this.tell(added, 'Added!')
    this.tell(removed, 'Removed!')
  }

  /**
   * Throws instead of returning nothing, so callers go on with a project that is there. Being
   * offline stops the save here, before any mark is flagged as sent.
   */
  private demandProject() {
    const { project } = this
    if (!project) throw new Error(NO_PROJECT)
    if (!this.connection.online) throw OFFLINE
    return project
  }

  /** Each asset has an outcome of its own; gives how many went well. */
  private async apply(
    ids: readonly string[],
    command: 'add' | 'remove',
    send: (id: string) => PromiseLike<unknown>,
  ) {
    // Outcomes keep the order of ids, so the index leads back to the asset. Of five ids with two
    // rejected, those two are refused and 3 is returned.
    const outcomes = await Promise.allSettled(ids.map(send))
    const failures = outcomes.flatMap((outcome, index) =>
      outcome.status === 'rejected' ? [{ id: ids[index] as string, error: outcome.reason }] : [],
    )
    for (const { id, error } of failures) {
      // Other failures are still told to the user by refuse(), but do not reach the exception
      // handler.
      if (!isFault(error)) continue
      const way = command === 'add' ? 'to' : 'from'
      this.$exceptionHandler(
        error,
        `Failed to ${command} asset ${id} ${way} project ${this.project?.$id}`,
      )
    }
    this.refuse(failures)
    return ids.length - failures.length
  }

  /** Takes back the marks of these assets, and says why. */
  private refuse(failures: readonly { id: string; error: unknown }[]) {
    // Forgotten before the drawing, so the row falls back to what the project has. With the form
    // open the asset was already created, which is why that case has a message of its own.
    for (const { id } of failures) this.wanted.forget(id)
    tellRefused(
      this.$toast,
      failures.map(({ id, error }) => ({ name: this.names.get(id), error })),
      this.newAsset ? 'projects.assets.manage.created.message' : undefined,
    )
    this.draw()
  }

  private report(error: unknown) {
    // What the form found wrong it has said itself.
    if (typeof error === 'string' || error === EDITING_GOES_ON) return
    // Anything can be thrown, even null, so an empty object stands in before message is read.
    const { message } = (error ?? {}) as { message?: string }
    if (message === NO_PROJECT) this.$toast.showMessage(message, null, 'error')
    else tellFailure(this.$toast, error)
  }

  private tell(count: number, done: string) {
    // Silent for 0; 1 gives "Asset Added!" and 3 gives "Assets Added!".
    if (count) this.$toast.showMessage(`${count > 1 ? 'Assets' : 'Asset'} ${done}`, null, 'info')
  }
}
