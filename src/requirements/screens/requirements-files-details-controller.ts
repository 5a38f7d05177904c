/*
 * Runs the page that shows the files of one requirement. The constructor starts loading the
 * requirement's task, and from that and the requirement's status come the rights of the member,
 * kept in `viewProps`, which is replaced as a whole when the rights or the file being opened
 * change. The handlers in `viewProps` lead to uploads, previews, downloads, menus and deletion.
 * `task` and `rights` are filled as the streams deliver, so handlers have to cope with null.
 * Deletion of the requirement or of its task ends in `leave`, which navigates at most once.
 */
import type angular from 'angular'
import {
  BehaviorSubject,
  catchError,
  combineLatest,
  defer,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  map,
  type Observable,
  shareReplay,
  switchMap,
} from 'rxjs'
import { BY_ITSELF, stateGoBack } from '~/app/navigation/router-actions'
import { getStateParams } from '~/app/navigation/selectors'
import type { TaskCtrlConfig } from '~/app/navigation/task-ctrl-config'
import { areRightsKnown, type PermissionState } from '~/auth/permissions/permission-state'
import { menuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { getDeletionMessage } from '~/core-utilities/failures'
import { getAsLink, getAsString, getId } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { DomainInstance } from '~/domain/entities'
import { getDomainLink } from '~/domain/redux-utils'
import type { PendingUploadRecord } from '~/files/uploads/pending-upload'
import { showRefusedUploadMenu } from '~/files/uploads/refused-upload-menu'
import type { ViewedFile } from '~/files/viewer/image-order'
import type { MessageKey } from '~/i18n/en'
import { withoutDigest } from '~/platform/digested-handlers'
import { tellWait } from '~/platform/pages/tell-wait'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { getServices, type Services } from '~/platform/services'
import type { FilesHost } from '~/requirements/components/files/requirement-files'
import { getRequirementFileName } from '~/requirements/file-name'
import { buildLogger } from '~/requirements/logger'
import {
  confirmRequirementDeletion,
  deleteRequirementEntry,
} from '~/requirements/requirement-menus'
import type { FulfillmentRecord } from '~/requirements/requirement-record'
import { getAddFilePermission } from '~/requirements/status-permissions'
import { RequirementUploads } from '~/requirements/uploads/requirement-uploads'
import { getFilesPermission } from '~/tasks/task-permissions'
import { watchTaskRoleData } from '~/tasks/task-rights'
import { TaskType } from '~/tasks/task-type'

const logger = buildLogger('controllers')

type ShownRequirement = InstanceType<
  Services['FileRequirementDomain'] | Services['AssetFileRequirementDomain']
>
type Task = DomainInstance & { status?: string | null }

/**
 * One list serves twice: `getServices` fetches these names, and the type of `services` is picked
 * from them. A service used in the class has to be added here, or the code does not compile.
 */
const NEEDS = [
  '$ngRedux',
  '$popup',
  '$toast',
  'FilePickerFactory',
  'FilesDownloadService',
  'PersistentUploaderFactory',
  'PersistentUploaderService',
  'childModelDeletedManager',
  'filePreviewService',
  'parentStatusService',
  'requirementsFilesHelper',
  'rxPermissionsService',
] as const

/** What can be done on the page with the files of one requirement. */
export class RequirementsFilesDetailsController {
  static readonly $inject = ['$scope', '$injector', 'requirement', 'ctrlConfig']

  viewProps: FilesHost
  private readonly services: Pick<Services, (typeof NEEDS)[number]>
  private readonly uploads: RequirementUploads
  private readonly rights$: Observable<PermissionState>
  private readonly openingFileId$ = new BehaviorSubject<string | number | null>(null)
  /**
   * Null until `loadTask` has fetched it, and again once the task has been deleted.
   */
  private task: Task | null = null
  private rights: PermissionState | null = null
  private hasLeft = false

  constructor(
    private readonly $scope: angular.IScope,
    $injector: Services['$injector'],
    private readonly requirement: ShownRequirement,
    private readonly config: Pick<
      TaskCtrlConfig,
      'taskType' | 'taskListState' | 'taskDetailsState'
    >,
  ) {
    this.services = getServices($injector, NEEDS)
    const { childModelDeletedManager, filePreviewService } = this.services
    this.uploads = new RequirementUploads(this.services, $scope, {
      taskType: config.taskType,
      // Reads `rights$` when called and not now, since the field is assigned further down in this
      // constructor. It waits for the first state in which the rights count as known, so files
      // dropped early are held until then.
      whenRightsKnown: () => firstValueFrom(this.rights$.pipe(filter(areRightsKnown))),
      mayAdd: async () => (await this.uploads.isAllowed(requirement)) && !this.isClosed(),
    })
    // Gives the view its handlers at once; `canAddFile` and `canDownloadFiles` are missing until
    // `showProps` runs for the first time. `uploads` must exist by now, because the handlers are
    // built from its ways of adding files.
    this.viewProps = this.buildHandlers()
    childModelDeletedManager.watchModel(requirement, () => this.leave(), $scope)
    this.rights$ = this.watchRights()
    // `openingFileId$` starts with null, so the first pair comes as soon as the rights do.
    // `$applyAsync` brings the change into a digest, because a stream may emit outside of one and
    // the view would not notice.
    $scope.$subscribeOnScope(
      combineLatest([this.rights$, this.openingFileId$]),
      ([rights, openingFileId]) => $scope.$applyAsync(() => this.showProps(rights, openingFileId)),
    )
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => filePreviewService.cancel())
  }

  private showProps(rights: PermissionState, openingFileId: string | number | null) {
    const { canAddFile = false, canDownloadFiles = false } = rights.permissions
    this.rights = rights
    this.viewProps = { ...this.buildHandlers(), canAddFile, canDownloadFiles, openingFileId }
  }

  private watchRights(): Observable<PermissionState> {
    const { requirement, config, services } = this
    const { taskType } = config
    const isAsset = taskType === TaskType.ASSET
    const { rxPermissionsService: streams } = services
    const buildState = isAsset ? streams.buildAssetTaskState : streams.buildTaskState
    const requirement$: Observable<ShownRequirement> = requirement.$observe()
    // Lets only changes of status through. An update from pending to approved leads to new rights,
    // while one that changes just the description is dropped.
    const status$ = requirement$.pipe(
      map(({ status }) => status),
      distinctUntilChanged(),
    )
    // Nothing is loaded until someone subscribes. `shareReplay` then lets the page and a waiting
    // upload share one load of the task, and gives a late subscriber the last state. With
    // `refCount` the source stops when the last subscriber goes, and a later one would load the
    // task again; the subscription of the scope prevents that while the page is open.
    return defer(() => this.loadTask()).pipe(
      switchMap((task) => combineLatest([watchTaskRoleData(streams, taskType, task), status$])),
      map(([roleData, status]) =>
        buildState(roleData, {
          canAddFile: getAddFilePermission(roleData, status, taskType),
          canDownloadFiles: getFilesPermission(taskType),
        }),
      ),
      // Offline, the task may not be on the device.
      catchError(errorHandler(logger, 'The rights on a requirement are not known')),
      shareReplay({ bufferSize: 1, refCount: true }),
    )
  }

  private async loadTask() {
    const { requirement, config, services, $scope } = this
    const field = config.taskType === TaskType.ASSET ? 'assetTask' : 'task'
    const task = (await getDomainLink(requirement, field)) as Task | null
    // Ends up in the `catchError` of `watchRights`, as this method runs inside that stream.
    if (!task) throw new Error('The requirement has no task')
    this.task = task
    // The task is cleared before leaving, so that `leave` finds no id and goes to the task list,
    // not to the page of a task that is gone.
    const forget = () => {
      this.task = null
      this.leave()
    }
    services.childModelDeletedManager.watchModel(task, forget, $scope)
    return task
  }

  private buildHandlers(): FilesHost {
    const { uploads, requirement } = this
    const { camera, video, upload, photos } = uploads.ways
    // Where `uploads.ways` lacks a way of adding files, the handler is that empty value and not a
    // function, so the view can tell that there is nothing to call.
    const add = (open: typeof upload) => open && (() => open(requirement))
    return withoutDigest({
      onDropFile: (files: File[]) => uploads.sendChosen(requirement, files),
      onClickOptions: () => this.showMenu(),
      onItemContextMenu: (_event: unknown, fulfillment: FulfillmentRecord) =>
        this.showFileMenu(fulfillment),
      onClickUpload: (upload: PendingUploadRecord) => showRefusedUploadMenu(this.services, upload),
      onOpenPreviewer: (file: ViewedFile, files: ViewedFile[]) => this.openPreviewer(file, files),
      onOpenFilePicker: () => {
        this.isClosed()
        upload?.(requirement)
      },
      onOpenIOSFilePicker: add(photos),
      onOpenCamera: add(camera),
      onOpenVideo: add(video),
      onDisabledAttempt: () => this.isClosed(),
      onDownloadAllFiles: () => this.downloadAllFiles(),
    })
  }

  private tell(messageId: MessageKey, messageParams?: object) {
    this.services.$toast.showI18nMessage({ messageId, messageParams, type: TOAST_TYPES.error })
  }

  private isClosed() {
    return this.uploads.isClosed(this.requirement, this.task)
  }

  private async openPreviewer(file: ViewedFile & { name?: string }, files: ViewedFile[]) {
    const name = getRequirementFileName({ name: getAsString(this.requirement) ?? '' }, file)
    // Marks the file as being opened, by its id or else by its key. The `finally` below takes the
    // mark away whether the previewer opened or failed; without it the file would go on looking
    // busy after an error.
    this.openingFileId$.next(file.id ?? file.key ?? null)
    try {
      await this.services.filePreviewService.openPreviewer(file, { files, name })
    } catch (err) {
      // A rejection that carries no reason is passed over without a log entry.
      if (err) logger.error({ err }, 'Failed to open previewer')
    } finally {
      this.openingFileId$.next(null)
    }
  }

  private downloadAllFiles() {
    const { requirement, services, config } = this
    const name = getAsString(requirement) ?? ''
    services.FilesDownloadService.downloadRequirementFiles(requirement.$id, name, config.taskType)
  }

  private showFileMenu(fulfillment: FulfillmentRecord) {
    // `rights` is null until the first state arrives, so a menu opened before then is built
    // without role data.
    const { requirement, config, services, rights } = this
    const { taskType } = config
    services.requirementsFilesHelper.showFileMenu(
      {
        taskType,
        requirement: { name: getAsString(requirement) ?? '', status: requirement.status },
        roleData: rights?.roleData,
      },
      fulfillment,
    )
  }

  private showMenu() {
    const { requirement, task, config, services } = this
    // The task is the target of the menu and is needed for its delete entry, so a click does
    // nothing until it is loaded.
    if (!task) return
    const { taskType } = config
    const { parentStatusService: locks, PersistentUploaderService: queue } = services
    const entries = [
      ...menuEntry(
        'requirements.files.context.retyuploads.label',
        isPhoneBuild() && (() => queue.tryUploads?.()),
      ),
      ...menuEntry(
        'requirements.files.context.download.files.label',
        () => this.downloadAllFiles(),
        getFilesPermission(taskType),
      ),
      ...deleteRequirementEntry({ taskType, locks, task }, requirement, () =>
        this.deleteRequirement(),
      ),
    ]
    const target = getAsLink(task)
    services.$ngRedux.dispatch(
      showRecordMenu({ titleMessageId: 'requirements.files.context.title.label' }, target, entries),
    )
  }

  /**
   * A declined confirmation ends this with no message. A failed deletion shows one and stays on
   * the page, because `leave` is reached only after `$delete` has resolved.
   */
  private readonly deleteRequirement = blockPromise(async () => {
    const { requirement } = this
    try {
      if (!(await confirmRequirementDeletion(this.services, requirement))) return
      await tellWait(requirement.$delete())
      this.leave()
    } catch (error) {
      this.tell(getDeletionMessage(error), { label: getAsString(requirement) })
    }
  })

  /** Both the deletion itself and the news of it lead here, the second perhaps when the member is elsewhere. */
  private leave() {
    const { requirement, config, task, services } = this
    const { requirementId } = getStateParams(services.$ngRedux.getState())
    // Checks the router as well as the flag: if the member has already moved on to requirement 8
    // when the news about 7 arrives, nothing is dispatched and they stay where they are.
    if (this.hasLeft || requirementId !== requirement.$id) return
    // Set before the dispatch, so that a second call, even one that the navigation itself sets
    // off, stops at the check above.
    this.hasLeft = true
    const { taskDetailsState, taskListState } = config
    const taskId = getId(task)
    // With a task id the way back is the page of that task. A task that was deleted, or was never
    // loaded, has no id, and then the way back is the list.
    services.$ngRedux.dispatch(
      stateGoBack({
        ...(taskId ? { state: taskDetailsState, params: { taskId } } : { state: taskListState }),
        options: BY_ITSELF,
      }),
    )
  }
}
