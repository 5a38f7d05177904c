/*
 * Drives the dialog that makes a data tag or edits one. The constructor picks the model, a fresh
 * draft or the given record, and works out how long the name may still be changed. Saving
 * validates the model, sends it through the domain and closes the dialog only on success; after a
 * failure it stays open with its input. Both requests pass through the function from
 * revertOnLeave, which drops unsaved input when the dialog is left.
 */
import type angular from 'angular'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { isFault, isRefusal } from '~/core-utilities/failures'
import { blockPromise } from '~/core-utilities/misc'
import { serverNow } from '~/core-utilities/server-time'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { asLink } from '~/domain/entities'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { DataTag } from './tag-lists'

const MINUTE = 60_000

/** In ms from the creation of a tag. The server gives a minute more, for a save on its way. */
const RENAME_WINDOW = 59 * MINUTE

/** Makes a data tag, or edits one. Its form is chosen once, and soon its name stays, too. */
export class DataTagsCreateController {
  static readonly $inject = ['$scope', '$modal', '$toast', '$timeout', 'DataTagDomain', 'dataTag']

  readonly model: DataTag
  readonly canEditForm: boolean
  editName = true
  readonly save = blockPromise(() => this.send())
  private readonly saving

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    $timeout: Services['$timeout'],
    private readonly DataTagDomain: Services['DataTagDomain'],
    /** The one to edit; without it a new one is made. */
    private readonly dataTag: DataTag | null,
  ) {
    // An existing tag is edited in place, not as a copy, so what is typed is on the shared record
    // until it is saved or reverted.
    this.model = dataTag ?? DataTagDomain.$factory.create()
    this.canEditForm = !dataTag
    if (!dataTag) this.model.$setLink('organization', asLink(getCurrentOrganization()))
    this.saving = revertOnLeave($scope, this.model)
    if (!dataTag) return

    // A tag made 58 minutes ago has one minute left; at 59 minutes the rest is 0 and the name is
    // fixed from the start.
    const rest = dataTag.dateCreated.getTime() + RENAME_WINDOW - serverNow()
    this.editName = rest > 0
    if (!this.editName) return
    // Time can run out while the dialog is open. The typed name is dropped then, so that a later
    // save does not send it.
    const end = $timeout(() => {
      dataTag.$revert('name')
      this.editName = false
    }, rest)
    // Otherwise the timer would outlive the dialog and still revert the name on the shared record.
    $scope.$on('$destroy', () => $timeout.cancel(end))
  }

  getHeader() {
    return this.dataTag ? 'data.tags.update.header.label' : 'data.tags.create.header.label'
  }

  getFormTitle() {
    return this.model.form?.title ?? 'No Form Selected'
  }

  cancel = () => this.$modal.cancel()

  private async send() {
    const { model, dataTag } = this
    const fail = tellSaveFailure(this.$toast)
    // Here fail throws what it is given, so save rejects and no request is made for an invalid
    // model.
    if (!model.$validate()) return fail(model.$errors)
    try {
      if (dataTag) await this.update(dataTag)
      else await this.create(model)
    } catch (error) {
      if (isFault(error)) console.error('A data tag could not be saved', error)
      fail(error)
    }
  }

  private async create(draft: DataTag) {
    const tag = await this.saving(this.DataTagDomain.create(draft))
    if (!tag) throw new Error('The server has stored no tag')
    this.$toast.showI18nMessage({
      messageId: 'data.tags.create.success.message',
      messageParams: { tagName: tag.name },
      type: 'info',
    })
    this.$modal.hide(tag)
  }

  private async update(tag: DataTag) {
    const reply = await this.saving(this.DataTagDomain.update(tag))
    // A refusal is a normal reply. Thrown, it gets the same handling in send as other errors, and
    // the dialog stays open.
    if (isRefusal(reply)) throw reply
    this.$modal.hide(reply)
  }
}
