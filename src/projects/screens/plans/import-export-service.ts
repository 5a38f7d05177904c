/*
 * Puts plans and the state of a project's assets into the user's hands as files, and opens the
 * dialog that reads a plan back in. Plans are left to two modal controllers, which get their
 * target through the modal's locals. The asset snapshot is handled here from end to end: the
 * current project is read from the store, the user confirms, a command goes to the queue, and the
 * reply becomes either a download or a toast. A reply that fits neither is thrown and ends in the
 * same failure toast as a rejected command.
 */
import type angular from 'angular'
import { getProject } from '~/app/model/selectors'
import { NoteState, REMOVAL } from '~/app/notifications/note'
import { blockPromise } from '~/core-utilities/misc'
import { sendCommand } from '~/domain/queue/send-command'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import { getExportHeaders, HEADERS } from './plan-columns'
import type { PlanTarget } from './plan-target'
import exportTemplate from './project-export.html?raw'
import { ProjectExportController } from './project-export-controller'
import importTemplate from './project-import.html?raw'
import { ProjectImportController } from './project-import-controller'

const logger = buildLogger('services')

interface SnapshotTarget {
  /** Of the project. */
  id: string
  name: string
}

interface SnapshotReply {
  statusCode?: number
  file?: string
  /** What to say when there is no file. */
  messageId?: MessageKey
}

/** Gives plans and the state of assets to the user as files, and takes plans back in. */
export class ProjectImportExportService {
  /**
   * AngularJS injects by position, so these names must keep the order of the constructor's
   * parameters.
   */
  static readonly $inject = [
    '$locale',
    '$modal',
    '$popup',
    '$toast',
    '$translate',
    '$download',
    '$ngRedux',
    'NotificationService',
    'FirebaseQueueService',
  ]

  readonly HEADERS = HEADERS
  readonly getExportHeaders = getExportHeaders
  /**
   * A second call while the first is still pending starts no further popup or command.
   */
  readonly openProjectAssetsExport = blockPromise(() => this.askAndExportAssets())

  constructor(
    private readonly $locale: angular.ILocaleService,
    private readonly $modal: Services['$modal'],
    private readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    private readonly $translate: Services['$translate'],
    private readonly $download: Services['$download'],
    private readonly $ngRedux: Services['$ngRedux'],
    private readonly NotificationService: Services['NotificationService'],
    private readonly FirebaseQueueService: Services['FirebaseQueueService'],
  ) {}

  /** Asks for the file of a plan. */
  readonly openImport = blockPromise(({ project, assetLevel, type }: PlanTarget) =>
    this.$modal.show({
      template: importTemplate,
      controller: ProjectImportController,
      controllerAs: 'projectImport',
      locals: { project, assetLevel, type },
    }),
  )

  /** Asks what the file shall hold, which gets the given name. */
  readonly openExport = blockPromise(
    ({ project, assetLevel, type }: PlanTarget, projectName: string) =>
      this.$modal.show({
        template: exportTemplate,
        controller: ProjectExportController,
        controllerAs: 'projectExport',
        locals: { project, projectName, assetLevel, type },
      }),
  )

  async exportProjectAssets({ id, name }: SnapshotTarget) {
    // getTimezoneOffset counts minutes from local time to UTC, so the sign is turned to make zones
    // east of UTC positive: at UTC+2 it returns -120, and 120 is sent.
    const data = {
      projectId: id,
      timezoneOffset: -new Date().getTimezoneOffset(),
      dateFormat: this.$locale.DATETIME_FORMATS.shortDate,
    }
    const promise = sendCommand<SnapshotReply | null>(this.FirebaseQueueService, {
      method: 'projects/assets/export',
      data: JSON.stringify(data),
    })
    // The note gets the promise itself before it is awaited here, so it can follow the command
    // while this method goes on to deal with the reply.
    this.NotificationService.addNotification({
      name: `Export all ${name} data`,
      promise,
      removal: REMOVAL.ALWAYS,
      audio: { [NoteState.COMPLETE]: true, [NoteState.ERROR]: true },
      toasts: { [NoteState.ERROR]: true },
    })
    // Both a rejected command and a reply that hand() throws on end here, so callers see a
    // resolved promise even when the export failed.
    try {
      this.hand(await promise, name)
    } catch (err) {
      logger.error({ err }, `The assets of ${id} could not be exported`)
      this.$toast.showI18nMessage({ messageId: 'projects.export.failure.message', type: 'error' })
    }
  }

  private async askAndExportAssets() {
    const project = getProject(this.$ngRedux.getState())
    // Without a current project this ends silently, before any popup.
    if (!project) return
    const { $popup, $translate } = this
    const isConfirmed = await $popup.confirm({
      title: $translate.text('projects.export.assets.header.label'),
      template: `<div class="centered-text">${$translate.text('projects.export.assets.message')}</div>`,
    })
    if (isConfirmed) await this.exportProjectAssets({ id: project.$id, name: String(project) })
  }

  /**
   * Status 200 with a file is a download, and an empty string still counts as a file; the name
   * "North Mast" gives "North_Mast_Assets_Snapshot.csv". Without a file, 200 or 204 with a
   * messageId is shown as information. Anything else, such as a null reply or status 500, throws
   * for exportProjectAssets to report.
   */
  private hand(reply: SnapshotReply | null, name: string) {
    const { statusCode, file, messageId } = reply ?? {}
    if (statusCode === 200 && typeof file === 'string')
      this.$download.downloadAsTextFile(file, `${name.replaceAll(' ', '_')}_Assets_Snapshot.csv`)
    else if (messageId && (statusCode === 200 || statusCode === 204))
      this.$toast.showI18nMessage({ messageId, type: 'info' })
    else throw new Error('There is no file in the reply')
  }
}

/**
 * This tells the type checker alone about the service; its registration under the same name is
 * done with the AngularJS module.
 */
declare module '~/platform/services' {
  interface Services {
    ProjectImportExportService: ProjectImportExportService
  }
}
