/*
 * Drives the page of a single task: it offers what the member's rights allow, opens the menu of
 * commands and leaves for the list once the task is gone. A stream of rights replaces the rights
 * and then the view properties, which are built anew as a whole. Handlers for requirements come
 * from a helper that reads the current rights through a callback. Deletion can end the page in two
 * ways, by the command here or by news of the model, and both meet in one guarded departure.
 */
import type angular from 'angular'
import { filter, firstValueFrom } from 'rxjs'
import { BY_ITSELF, stateGoBack } from '~/app/navigation/router-actions'
import { getStateParams } from '~/app/navigation/selectors'
import type { TaskCtrlConfig } from '~/app/navigation/task-ctrl-config'
import { areRightsKnown, type PermissionState } from '~/auth/permissions/permission-state'
import { showRecordMenu } from '~/core-components/overlays/context-menu'
import { getAsLink, getAsString } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { withoutDigest } from '~/platform/digested-handlers'
import { tellWait } from '~/platform/pages/tell-wait'
import { getServices, type Services } from '~/platform/services'
import { ViewMode } from '~/state/view-mode'
import { getTaskListActions } from '~/tasks/store/lists'
import { watchTaskRights } from '~/tasks/task-rights'
import { REQUIREMENT_SERVICES, RequirementActions } from './requirement-actions'
import { confirmTaskDeletion } from './task-deletion'
import { buildTaskMenu } from './task-menu'

/** In ms: so often the page is drawn anew for the member's rights. */
const RIGHTS_INTERVAL = 500

/**
 * FilesDownloadService is among the requirement services, and the download command below depends
 * on that.
 */
const SERVICES = [...REQUIREMENT_SERVICES, 'timerExportService'] as const

type ShownTask = InstanceType<Services['TaskDomain'] | Services['AssetTaskDomain']>

/** What can be done on the page of one task. */
export class TasksDetailsController {
  /**
   * AngularJS injects by these names in this order, so the list and the constructor parameters
   * must change together.
   */
  static readonly $inject = [
    '$scope',
    '$injector',
    '$ngRedux',
    '$popup',
    'parentStatusService',
    'rxPermissionsService',
    'childModelDeletedManager',
    'task',
    'ctrlConfig',
  ]

  /**
   * Replaced as a whole with each change of rights and not altered in place.
   */
  viewProps: ReturnType<TasksDetailsController['buildProps']>
  private readonly services: Pick<Services, (typeof SERVICES)[number]>
  private readonly requirements: RequirementActions
  private rights: PermissionState
  private hasLeft = false

  constructor(
    $scope: angular.IScope,
    $injector: Services['$injector'],
    private readonly $ngRedux: Services['$ngRedux'],
    readonly $popup: Services['$popup'],
    private readonly locks: Services['parentStatusService'],
    streams: Services['rxPermissionsService'],
    childModelDeletedManager: Services['childModelDeletedManager'],
    private readonly task: ShownTask,
    private readonly config: Pick<TaskCtrlConfig, 'taskType' | 'taskListState'>,
  ) {
    // The order matters from here on: building the view properties reads the rights, the services
    // and the requirement handlers, so these three must be set first.
    this.rights = streams.initialState()
    const rights$ = watchTaskRights(streams, config.taskType, task)
    this.services = getServices($injector, SERVICES)
    this.requirements = new RequirementActions({
      services: this.services,
      scope: $scope,
      taskType: config.taskType,
      task,
      // A function and not the value, since the rights are replaced later and the helper would
      // otherwise keep the initial ones.
      getRights: () => this.rights,
      // Waits for the first rights that count as known, so an action started early need not decide
      // on the initial state. If the stream ended before that, firstValueFrom would reject.
      whenRightsKnown: () => firstValueFrom(rights$.pipe(filter(areRightsKnown))),
    })
    this.viewProps = this.buildProps()
    childModelDeletedManager.watchModel(task, () => this.leave(), $scope)
    // The scope is passed the changes at a limited rate, and $applyAsync brings each one into a
    // digest so that the new properties are drawn.
    $scope.$subscribeOnScope(rights$.pipe(throttleEnds(RIGHTS_INTERVAL)), (rights) =>
      $scope.$applyAsync(() => {
        // Must come before the rebuild, which reads this field.
        this.rights = rights
        this.viewProps = this.buildProps()
      }),
    )
  }

  private buildProps() {
    const permissionsData = this.rights
    // A right that is not in the permissions yet counts as refused, so the page starts with
    // nothing to add or download.
    const { canAddReq = false, canDownloadFiles = false } = permissionsData.permissions
    return {
      parentId: this.task.$id,
      permissionsData,
      canAddReq,
      canDownloadFiles,
      ...withoutDigest({
        ...this.requirements.handlers,
        onClickOptions: () => this.showMenu(),
        onDownloadAllFiles: this.actions.downloadFiles,
      }),
    }
  }

  /**
   * Builds a new set of commands at each reading. The deletion in it still goes through the one
   * blocked function of this controller, so two menus opened in turn cannot start it twice at
   * once.
   */
  private get actions() {
    const { task, requirements } = this
    const { taskType } = this.config
    const { FilesDownloadService: files, timerExportService: times } = this.services
    return {
      addFileRequirement: () => requirements.addFileRequirement(),
      addFormRequirement: () => requirements.addFormRequirement(),
      downloadFiles: () => files.downloadTaskFiles(task.$id, task.name, taskType),
      timeExport: times.buildContextAction([], () =>
        'ast' in task ? times.exportAssetTask(task) : times.exportTask(task),
      ),
      deleteTask: () => this.deleteTask(),
    }
  }

  /**
   * The entries are built at the click and not with the view properties, so they follow the locks
   * and the task as they are at that moment.
   */
  private showMenu() {
    const { task, locks, actions } = this
    const entries = buildTaskMenu({ taskType: this.config.taskType, locks, task, actions })
    const target = getAsLink(task)
    this.$ngRedux.dispatch(
      showRecordMenu({ titleMessageId: 'tasks.details.context.title.label' }, target, entries),
    )
  }

  /**
   * While one run is pending, from the question to the server's answer, a further call does
   * nothing. It must therefore stay a single field: wrapping it at each use would give each caller
   * a block of its own.
   */
  private readonly deleteTask = blockPromise(async () => {
    const { task } = this
    if (!(await confirmTaskDeletion(this, task))) return
    try {
      // A failure is reported to the store of the list with the id and label of the task, and the
      // page stays open on it.
      await tellWait(task.$delete())
    } catch (err) {
      const { deleteItemError } = getTaskListActions(this.config.taskType)
      const failure = { id: task.$id, label: getAsString(task) ?? '', err }
      this.$ngRedux.dispatch(deleteItemError({ ...failure, mode: ViewMode.getErrorMode() }))
      return
    }
    // The watcher may already have left while the deletion was running; the second call then has
    // no effect.
    this.leave()
  })

  /** The page may lie in the cache while the member is elsewhere, and both ways to here may be taken. */
  private leave() {
    // The route is compared before the flag is set. If the page of task A is cached while the
    // route shows task B, news of A changes nothing here, and A's page can still leave later.
    if (this.hasLeft || getStateParams(this.$ngRedux.getState()).taskId !== this.task.$id) return
    this.hasLeft = true
    this.$ngRedux.dispatch(stateGoBack({ state: this.config.taskListState, options: BY_ITSELF }))
  }
}
