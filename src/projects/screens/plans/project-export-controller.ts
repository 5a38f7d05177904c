/*
 * Lets the user pick the columns of a plan, asks the server for its rows and downloads them as a
 * CSV file. The chosen labels go out with the command and are used again when the reply is
 * written, so both sides work from the same list. Failures come in two kinds: a rejected command
 * leaves the dialog open, while a reply that cannot be turned into a file closes it. Either way
 * the user gets a toast and exportProject resolves.
 */
import type angular from 'angular'
import { NoteState, REMOVAL } from '~/app/notifications/note'
import { sendCommand } from '~/domain/queue/send-command'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { getExportHeaders } from './plan-columns'
import { nameOfPlan, type PlanTarget, toMethod } from './plan-target'
import { describePlanDates, writePlan } from './write-plan'

const logger = buildLogger('modals')

interface ExportReply {
  /** The rows, as JSON. */
  data?: string
}

/** Asks what shall be in the file of a plan, and gives it to the user. */
export class ProjectExportController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$download',
    '$ngRedux',
    'NotificationService',
    'FirebaseQueueService',
    'project',
    'projectName',
    'assetLevel',
    'type',
  ]

  /**
   * The labels keep the order of the plan's columns, and the selected ones are sent and written in
   * that order.
   */
  readonly headers = Object.keys(getExportHeaders()).map((label) => ({ label, selected: true }))
  includeRequirements = true
  readonly dates = describePlanDates()
  /** How many exports are under way: a second press asks for another one. */
  running = 0
  private readonly target: PlanTarget

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    private readonly $download: Services['$download'],
    private readonly $ngRedux: Services['$ngRedux'],
    private readonly NotificationService: Services['NotificationService'],
    private readonly FirebaseQueueService: Services['FirebaseQueueService'],
    project: PlanTarget['project'],
    private readonly projectName: string,
    assetLevel: PlanTarget['assetLevel'],
    type: PlanTarget['type'],
  ) {
    this.target = { project, assetLevel, type }
  }

  cancel = () => this.$modal.cancel()

  /**
   * This sets every column anew, so choices made one by one are lost. With includeRequirements
   * off, a label such as "file_requirement_max" is deselected too, because the match is on any
   * part of the name.
   */
  toggleIncludeRequirements() {
    for (const header of this.headers)
      header.selected = this.includeRequirements || !header.label.includes('requirement')
  }

  async exportProject() {
    const { target } = this
    const columns = this.headers.filter(({ selected }) => selected).map(({ label }) => label)
    const promise = sendCommand<ExportReply | null>(this.FirebaseQueueService, {
      method: toMethod(target, 'export'),
      project: target.project,
      headers: JSON.stringify(columns),
      type: target.type,
    })
    this.NotificationService.addNotification({
      name: `Export ${nameOfPlan(this.$ngRedux.getState(), target)} data`,
      promise,
      removal: REMOVAL.ALWAYS,
      audio: { [NoteState.ERROR]: true },
      toasts: { [NoteState.ERROR]: true },
    })
    // Exports may overlap: two take this to 2, and the first to finish leaves it at 1, so the
    // dialog still counts as busy.
    this.running += 1
    try {
      await this.download(await promise, columns)
    } catch (err) {
      logger.error({ err }, 'errors occurred')
      this.tellFailure()
    }
    this.running -= 1
    // Code after an await runs outside AngularJS's digest, so the view would not notice the new
    // count without this.
    this.$scope.$applyAsync()
  }

  /** The server has done its part: what is wrong with the file no second try would mend. */
  private async download(reply: ExportReply | null, columns: string[]) {
    // A null reply or one without data becomes an empty string, which JSON.parse rejects, so it
    // takes the same path as broken JSON.
    try {
      const text = await writePlan(JSON.parse(reply?.data ?? ''), columns)
      this.$download.downloadAsTextFile(text, `${this.projectName}.csv`)
    } catch (err) {
      logger.error({ err }, 'Failed to unparse data or trigger download')
      this.tellFailure()
    }
    this.$modal.hide()
  }

  private tellFailure() {
    this.$toast.showI18nMessage({ messageId: 'projects.export.failure.message', type: 'error' })
  }
}
