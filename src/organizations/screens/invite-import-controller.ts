/*
 * Runs the dialog that invites the people listed in a CSV text. Parsing turns the text into rows
 * and a list of errors by line; saving parses again, stops at any error, sets members aside and
 * passes the others to sendInvites. The errors field is shared by both steps and is what the
 * dialog shows. Closing the dialog aborts the signal that sending is given, and addresses already
 * written to are remembered, so a retry does not write to them again.
 */
import type angular from 'angular'
import { DEFAULT_ROLES } from '~/auth/default-roles'
import type { CsvImporter } from '~/core-components/entry/csv/csv-entry'
import { getFailureMessage } from '~/core-utilities/failures'
import { nameSome } from '~/core-utilities/lists'
import { mapInSlices } from '~/core-utilities/map-in-slices'
import { blockPromise } from '~/core-utilities/misc'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import type { ToastType } from '~/core-utilities/toast'
import type { MessageKey } from '~/i18n/en'
import { buildLogger } from '~/organizations/logger'
import { readCsv } from '~/platform/csv'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { INVITE_COLUMNS, type InviteRow, readInvites } from './invite-rows'
import { readMemberAddresses } from './member-addresses'
import type { Invite, Organization } from './members'
import { readOpenInvites, renewInvite } from './open-invites'
import { sendInvites } from './send-invites'

const logger = buildLogger('modals')
const COLUMNS = INVITE_COLUMNS.join(', ')

/** Invites everybody whom a CSV file names, and tells by line who could not be invited. */
export class InvitesImportController implements CsvImporter {
  /**
   * Must match the order of the constructor's parameters, since AngularJS injects by position.
   */
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$translate',
    '$help',
    '$download',
    '$roleChanges',
    '$ngRedux',
    'OrganizationInviteDomain',
    'organization',
  ]

  csvData = ''
  errors: readonly string[] = []
  readonly save = blockPromise(() => this.sendAll())
  /** The addresses of those who have their letter already. */
  private readonly invited = new Set<string>()
  /**
   * Aborted when the scope is destroyed, and never renewed, so one controller serves one opening
   * of the dialog.
   */
  private readonly closing = new AbortController()

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    private readonly $translate: Services['$translate'],
    private readonly $help: Services['$help'],
    private readonly $download: Services['$download'],
    private readonly $roleChanges: Services['$roleChanges'],
    private readonly $ngRedux: Services['$ngRedux'],
    private readonly OrganizationInviteDomain: Services['OrganizationInviteDomain'],
    private readonly organization: Organization,
  ) {
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => this.closing.abort())
  }

  cancel = () => this.$modal.cancel()

  downloadTemplate() {
    // Joining without a separator gives commas, so the template is just the header line
    // name,email,role.
    this.$download.downloadAsTextFile(INVITE_COLUMNS.join(), 'invite import.csv')
  }

  viewInstructions() {
    const { $translate, $roleChanges } = this
    const title = $translate.text('invites.import.header.label')
    const content = $translate.text('invites.import.help.message', {
      columns: COLUMNS,
      roles: DEFAULT_ROLES.toList()
        .map((role) => $roleChanges.labelOf(role))
        .join(', '),
      defaultRole: $roleChanges.labelOf(DEFAULT_ROLES.USER),
    })
    this.$help.showTextModal(title, content).catch(() => {
      // Closing it is its only outcome.
    })
  }

  readCsvData(text: string) {
    this.csvData = text
    return this.parseData()
  }

  /** Gives the rows of the text; none while something is wrong with any of them. */
  async parseData(): Promise<readonly InviteRow[]> {
    // Remembers the text being checked. If csvData differs once the check is done, its result is
    // dropped and the newer text is parsed, so old errors never replace current ones.
    const { csvData } = this
    const { rows, errors } = await this.check(csvData)
    // It was changed again meanwhile.
    if (csvData !== this.csvData) return this.parseData()
    this.show(errors)
    return errors.length ? [] : rows
  }

  private async sendAll() {
    const { signal } = this.closing
    const rows = await this.parseData()
    // Must come before the test for empty rows, because parseData also gives no rows when there
    // are errors.
    if (this.errors.length) throw this.errors
    if (!rows.length) {
      const code = 'invites.import.no.data.message'
      this.tell(code, 'error')
      throw [{ field: 'csvData', code }]
    }
    // Read anew at each save, so a retry also sees the invitations that the last attempt created.
    const open = await readOpenInvites(this.organization)
    const addresses = await readMemberAddresses(this.$ngRedux, this.organization)
    const isMember = ({ request }: InviteRow) => addresses.has(request.inviteeEmail.toLowerCase())
    const strangers = rows.filter((row) => !isMember(row))
    const invite = (row: InviteRow, address: string) => this.invite(row, address, open.get(address))
    const failures = await sendInvites(strangers, invite, signal)
    if (failures.length)
      logger.error({ err: failures[0]?.error }, `${failures.length} could not be invited`)
    // There is nobody left to tell.
    if (signal.aborted) return
    // The others may have been invited all the same. The dialog stays open with one line for each
    // failure, so the file can be corrected and saved again.
    if (failures.length) {
      const message = 'invites.import.failure.message'
      this.show(
        failures.map(({ line, error }) => this.describe(line, getFailureMessage(error, message))),
      )
      this.tell(message, 'error')
      throw this.errors
    }
    if (strangers.length) this.tell('invites.import.success.message', 'success')
    // With two rows of which one is a member, both messages appear. With members only, there is no
    // success message, just their names.
    if (strangers.length < rows.length) this.nameMembers(rows.filter(isMember))
    this.$modal.hide()
  }

  /** Who is invited already gets no second letter, but the role that the file names. */
  private async invite({ request, hasRole }: InviteRow, address: string, open?: Invite) {
    const { inviteeRole } = request
    // Without a role in the file nothing is changed, so a blank cell cannot reset the role that an
    // open invitation has.
    if (open) return hasRole && renewInvite(open, { inviteeRole })
    // Covers a retry in the same dialog, when the address was reached before but is not among the
    // open invitations.
    if (this.invited.has(address)) return
    await this.OrganizationInviteDomain.send(request)
    // Added only after the send has resolved, so an address whose letter failed is tried again
    // next time.
    this.invited.add(address)
  }

  private async check(text: string) {
    const { $translate, organization } = this
    // Blank text is no error here; sendAll reports it as nobody to invite, while an untouched
    // dialog shows nothing.
    if (!text.trim()) return { rows: [], errors: [] }
    const table = await readCsv(text).catch(tellSaveFailure(this.$toast))
    const rows = await readInvites(table, organization.$id)
    // No rows at all means that the address column was not found, which gives a single message
    // without a line number. Otherwise each row adds its own errors, possibly none, and these
    // lists are flattened below.
    const errors = rows
      ? await mapInSlices(rows, ({ line, request }) =>
          request.$errors.map((error) =>
            this.describe(line, error.code, error.arguments as object),
          ),
        )
      : [$translate.text('invites.import.column.message', { columns: COLUMNS })]
    return { rows: rows ?? [], errors: [...table.errors, ...errors.flat()] }
  }

  private describe(line: number, messageId: string, messageParams?: object) {
    const { $translate } = this
    const message = $translate.text(messageId, messageParams)
    return $translate.text('invites.import.line.message', { line, message })
  }

  private nameMembers(rows: readonly InviteRow[]) {
    this.$toast.showI18nMessage({
      messageId: 'invites.import.members.message',
      messageParams: { names: nameSome(rows.map(({ request }) => String(request))) },
      type: 'info',
    })
  }

  private show(errors: readonly string[]) {
    this.errors = errors
    // The errors arrive after an await, outside AngularJS's digest, so without this the view might
    // not show them.
    this.$scope.$applyAsync()
  }

  private tell(messageId: MessageKey, type: ToastType) {
    this.$toast.showI18nMessage({ messageId, type })
  }
}
