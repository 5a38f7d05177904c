/*
 * Backs the page that lists the assets of the current project: it opens menus, leads to an asset's
 * tasks and removes assets. The list calls the functions in listProps, which read the locks and
 * the project from the store at that moment and end in a service call or a dispatched action.
 * Apart from this, a permission stream started in the constructor sends the member back to the
 * project's tasks when viewing is refused.
 */
import type angular from 'angular'
import { filter, take } from 'rxjs'
import { assignAssetProjectToModel, assignAssetToModel } from '~/app/model/actions'
import { getAsset, getOrganization, getProject } from '~/app/model/selectors'
import {
  BY_ITSELF,
  stateGoBack,
  stateGoEnter,
  stateGoForward,
} from '~/app/navigation/router-actions'
import { assetProjectStates, projectStates } from '~/app/navigation/state-names'
import { projectPermissions$ } from '~/auth/permissions/component-permissions'
import { type MenuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { confirmByWord } from '~/core-components/overlays/popup'
import { getAsLink, getId } from '~/core-utilities/links'
import { AGREED, blockPromise } from '~/core-utilities/misc'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import type { AssetProjectRecord } from '~/projects/project-record'
import { assetProjectListActions } from '~/projects/store/list-actions'
import { mayLeave } from '~/state/modals/unsaved-entries'
import { TaskType } from '~/tasks/task-type'
import { type AssetProjectActions, buildOptions, buildRowOptions } from './asset-project-menus'

const logger = buildLogger('controllers')

/** Leads from the assets of the current project to their work in it. */
export class ProjectsAssetProjectsListController {
  /**
   * The order must match the constructor's parameters, since AngularJS injects by position.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$popup',
    '$toast',
    'ProjectImportExportService',
    'parentStatusService',
    'AssetDomain',
    'AssetProjectDomain',
    'FilesDownloadService',
    'timerExportService',
  ]

  /**
   * The route hands these over by the path 'assetProjectsList.listProps'. Being arrow functions,
   * they keep `this` and put off reading locks and actions until the click.
   */
  readonly listProps = {
    onClickOptions: () =>
      this.showMenu(buildOptions(this.actions, this.locks.isProjectLocked()), {
        titleMessageId: 'icon.options.title',
      }),
    onClickItem: (_event: unknown, row: AssetProjectRecord) => this.goToAsset(row),
    // The row's status counts together with that of the current project, so a pending row in a
    // cancelled project is locked.
    onItemContextMenu: (_event: unknown, row: AssetProjectRecord) =>
      this.showMenu(buildRowOptions(this.actions, row, this.locks.isAssetProjectLocked(row)), {
        titleMessageId: 'default.options.context.title.label',
        titleMessageParams: { name: row.shortName ?? '' },
      }),
  }
  /**
   * blockPromise keeps a second press from starting openTasks again while the first is still
   * running.
   */
  readonly goToAsset = blockPromise((row: AssetProjectRecord) => this.openTasks(row))

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    private readonly plans: Services['ProjectImportExportService'],
    private readonly locks: Services['parentStatusService'],
    private readonly AssetDomain: Services['AssetDomain'],
    private readonly AssetProjectDomain: Services['AssetProjectDomain'],
    private readonly files: Services['FilesDownloadService'],
    private readonly times: Services['timerExportService'],
  ) {
    // A right that is not known yet, as without a network, sends nobody away.
    const refused$ = projectPermissions$({ canView: 'project_assets_view' }).pipe(
      filter(({ permissions }) => permissions.canView === false && Boolean(this.project)),
      take(1),
    )
    // take(1) ends the stream at the first refusal, so the message and the way back come once for
    // each controller.
    $scope.$subscribeOnScope(refused$, () => this.leave())
  }

  private get project() {
    return getProject(this.store.getState())
  }

  /**
   * Made anew at each read, from arrow functions that the menus can pass on without the object.
   */
  private get actions(): AssetProjectActions {
    const { files, plans, times } = this
    return {
      exportAssets: () => plans.openProjectAssetsExport(),
      timeExport: times.buildContextAction([], () => times.exportProject()),
      manageAssets: () =>
        this.store.dispatch(stateGoForward({ state: projectStates.projectsManageAssets })),
      // `project` receives the row's own id, that of the asset within the project, together with
      // assetLevel.
      importTasks: ({ id }) => plans.openImport({ project: id, assetLevel: true }),
      exportTasks: ({ id, name = '' }) =>
        plans.openExport({ project: id, assetLevel: true, type: 'asset' }, name),
      downloadFiles: ({ id, name = '' }) => files.downloadProjectFiles(id, name, TaskType.ASSET),
      remove: (row) => this.askAndRemove(row),
    }
  }

  private showMenu(entries: MenuEntry[], title: object) {
    // The current project is the target of the menu, for a single row as well; without a project
    // or an organization no menu opens.
    const target = getAsLink(this.project)
    if (!target || !getOrganization(this.store.getState())) return
    this.store.dispatch(showRecordMenu(title, target, entries))
  }

  /** Goes nowhere when the asset is no longer in the project, or cannot be loaded. */
  private async openTasks({ id, asset: { id: assetId } = { id: '' } }: AssetProjectRecord) {
    try {
      // Both load side by side; if either fails, the catch below logs it and the page stays as it
      // is.
      const [assetProject, asset] = await Promise.all([
        this.AssetProjectDomain.$get(id),
        this.AssetDomain.$get(assetId),
      ])
      // mayLeave comes last, so it is asked only when both records exist, and before anything is
      // assigned, so a refusal leaves the current asset in place.
      if (!assetProject || !asset || !(await mayLeave())) return
      if (asset.$id !== getId(getAsset(this.store.getState()))) {
        // Assigned ahead of the page change below, so that the asset is already the current one
        // when its tasks open.
        this.store.dispatch(assignAssetToModel(asset))
        this.store.dispatch(assignAssetProjectToModel(assetProject))
      }
      this.store.dispatch(stateGoEnter({ state: assetProjectStates.tasks, options: AGREED }))
    } catch (err) {
      logger.warn({ err }, `The asset of ${id} could not be opened`)
    }
  }

  private async askAndRemove({ id, shortName }: AssetProjectRecord) {
    const question = { title: 'Remove Asset', name: shortName }
    // Passes the controller itself, which is why $popup is not a private field.
    if (!(await confirmByWord(this, 'REMOVE', question))) return
    const meta = { parentId: getId(this.project) }
    this.store.dispatch(assetProjectListActions.deleteItem({ id, label: shortName }, meta))
  }

  private leave() {
    this.$toast.showI18nMessage({
      messageId: 'view.permission.denied.message',
      i18nMessageParams: { viewName: 'projects.tabs.assets.list.title' },
      type: 'warning',
    })
    this.store.dispatch(stateGoBack({ state: projectStates.tasks, options: BY_ITSELF }))
  }
}
