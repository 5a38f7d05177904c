/*
 * Reads the text of a CSV file, checks that it can be a plan, and sends its rows to the server to
 * be imported. parseData turns csvData into data and errors, and save runs it again before it
 * sends, so what goes out matches the latest text. Problems found in the text and those the server
 * returns both end up in errors, which the dialog shows. The modal closes after a successful
 * command; on any failure it stays open and save rejects.
 */
import type angular from 'angular'
import { NoteState, REMOVAL } from '~/app/notifications/note'
import type { CsvImporter } from '~/core-components/entry/csv/csv-entry'
import type { CsvRecord } from '~/core-utilities/csv-import'
import { isRecord } from '~/core-utilities/is-record'
import { blockPromise } from '~/core-utilities/misc'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { sendCommand } from '~/domain/queue/send-command'
import { type CsvTable, readCsv, toColumnName } from '~/platform/csv'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { IMPORT_HELP } from './import-help'
import { HEADERS, IMPORT_TEMPLATE } from './plan-columns'
import { nameOfPlan, type PlanTarget, toMethod } from './plan-target'
import { describePlanDates } from './write-plan'

const logger = buildLogger('modals')
const FAILED = 'An error occurred processing your request'

/** Whether there is anything to make; a requirement belongs to a task. */
function namesItems([headers = []]: CsvTable['data']) {
  const names = new Set(headers.map(toColumnName))
  if (names.has('requirement_name') && !names.has('task_name')) return false
  return names.has('task_name') || names.has('milestone_name')
}

/** What the server says of each wrong row. */
function readErrors({ errors }: { errors?: unknown }): string[] {
  try {
    const list: unknown = JSON.parse(String(errors))
    return Array.isArray(list) ? list.map(String) : [FAILED]
  } catch {
    // Whatever else went wrong is told in one line.
    return [FAILED]
  }
}

/** Brings the tasks of a CSV file into a plan. */
export class ProjectImportController implements CsvImporter {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$help',
    '$download',
    '$ngRedux',
    'CsvImportService',
    'NotificationService',
    'FirebaseQueueService',
    'project',
    'assetLevel',
    'type',
  ]

  readonly dates = describePlanDates()
  csvData = ''
  parsedData?: CsvTable
  data: CsvRecord[] | null = null
  errors: readonly string[] | null = null
  readonly templateOptions?: { addToExisting: boolean }
  readonly save = blockPromise(() => this.send())
  private readonly target: PlanTarget

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    private readonly $help: Services['$help'],
    private readonly $download: Services['$download'],
    private readonly $ngRedux: Services['$ngRedux'],
    private readonly CsvImportService: Services['CsvImportService'],
    private readonly NotificationService: Services['NotificationService'],
    private readonly FirebaseQueueService: Services['FirebaseQueueService'],
    project: PlanTarget['project'],
    assetLevel: PlanTarget['assetLevel'],
    type: PlanTarget['type'],
  ) {
    this.target = { project, assetLevel, type }
    // For other types this stays undefined, and the command carries no template options.
    if (type === 'asset') this.templateOptions = { addToExisting: true }
  }

  cancel = () => this.$modal.cancel()

  downloadTemplate() {
    this.$download.downloadAsTextFile(IMPORT_TEMPLATE, 'project import.csv')
  }

  viewInstructions() {
    this.$help.showTextModal(IMPORT_HELP.title, IMPORT_HELP.text).catch(() => {
      // Closing it is its only outcome.
    })
  }

  readCsvData(text: string) {
    this.csvData = text
    return this.parseData()
  }

  /**
   * The awaits leave time for csvData to change, so the text is remembered at the start and
   * compared before any result is stored. If it differs, the parse starts over and the stale
   * result is dropped.
   */
  async parseData(): Promise<void> {
    const { csvData } = this
    // The old rows go first, so they cannot be sent if the new text is empty or cannot be read.
    this.data = null
    if (!csvData) return
    const parsed = await readCsv(csvData).catch(tellSaveFailure(this.$toast))
    // A file with reading errors skips the column check, so that those errors are shown and not
    // just a missing column.
    const isPlan = parsed.errors.length > 0 || namesItems(parsed.data)
    if (!isPlan) logger.warn('The file has no column for tasks')
    const data = isPlan ? await this.CsvImportService.mapWithHeaders(parsed, HEADERS) : null
    // It was changed again meanwhile.
    if (csvData !== this.csvData) return this.parseData()
    this.parsedData = parsed
    this.data = data ?? null
    // The errors are looked at after the mapping because readCsv is given no list of columns and
    // so cannot tell which ones are unknown.
    this.showErrors(parsed.errors.length ? parsed.errors : null)
  }

  private async send() {
    // csvData may have been set without readCsvData, so the rows are built from it again here.
    await this.parseData()
    const { data, target, templateOptions } = this
    if (!data) {
      const messageId = 'projects.import.no.data.message'
      this.$toast.showI18nMessage({ messageId, type: 'error' })
      // The rejection names the field at fault, so the caller can tie the failure to the CSV
      // input. Nothing has been sent at this point.
      throw [{ field: 'csvData', code: messageId }]
    }
    const promise = sendCommand(this.FirebaseQueueService, {
      method: toMethod(target, 'import'),
      project: target.project,
      data: JSON.stringify(data),
      type: target.type,
      templateOptions,
    })
    this.NotificationService.addNotification({
      name: `Import ${nameOfPlan(this.$ngRedux.getState(), target)} data`,
      promise,
      removal: REMOVAL.ALWAYS,
      audio: { [NoteState.COMPLETE]: true, [NoteState.ERROR]: true },
      toasts: { [NoteState.COMPLETE]: true, [NoteState.ERROR]: true },
    })
    try {
      await promise
    } catch (error) {
      logger.error({ err: error }, 'errors occurred')
      if (isRecord(error)) this.showErrors(readErrors(error))
      // Throwing again makes save reject and skips the hide below, so the user can correct the
      // text and retry.
      throw error
    }
    this.$modal.hide()
  }

  /**
   * Callers get here after an await, outside a digest, so the scope has to be told to update.
   */
  private showErrors(errors: readonly string[] | null) {
    this.errors = errors
    this.$scope.$applyAsync()
  }
}
