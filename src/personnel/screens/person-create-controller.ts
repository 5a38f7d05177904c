/*
 * Backs the dialog that creates or edits a person, with `profile` deciding which. The constructor
 * builds the texts of the fields and picks the model; `save` then validates it, writes it and
 * closes the dialog with it. Input goes straight into the model, which for an edit is the shared
 * record itself, hence the tie to the scope through revertOnLeave.
 */
import type angular from 'angular'
import { isFault } from '~/core-utilities/failures'
import { blockPromise } from '~/core-utilities/misc'
import { asLink } from '~/domain/entities'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'

type Person = InstanceType<Services['PersonDomain']>

/**
 * Property of the model, part of the text key, and for some a keyboard: `name.first` gives
 * `profile.details.create.name.first.label`.
 */
const FIELDS = [
  ['name', 'name.display'],
  ['firstName', 'name.first'],
  ['lastName', 'name.last'],
  ['role', 'role'],
  ['phone', 'phone', 'tel'],
  ['email', 'email', 'email'],
] as const

/** Adds a contact to an organization, or edits somebody. */
export class PersonnelCreateController {
  /**
   * AngularJS injects by position, so this order has to match the constructor's; the last two come
   * from the dialog's locals.
   */
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$translate',
    'PersonDomain',
    'profile',
    'organization',
  ]

  readonly fields
  readonly model: Person
  readonly save = blockPromise(() => this.send())
  private readonly saving

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    $translate: Services['$translate'],
    PersonDomain: Services['PersonDomain'],
    /** Somebody to edit; without one a new contact is made. */
    private readonly profile: Person | null,
    organization: { name?: string } | null,
  ) {
    const text = (name: string, part: 'label' | 'placeholder', params?: object) =>
      $translate.text(`profile.details.create.${name}.${part}` as MessageKey, params)
    const orgName = organization?.name ?? ''
    this.fields = FIELDS.map(([name, key, keyboard]) => ({
      name,
      label: text(key, 'label'),
      placeholder: text(key, 'placeholder', { orgName }),
      isRequired: name === 'name',
      keyboard,
    }))
    this.model = profile ?? (PersonDomain.$factory.create() as Person)
    // An existing profile keeps the link it has.
    if (!profile) this.model.$setLink('organization', asLink(organization))
    this.saving = revertOnLeave($scope, this.model)
  }

  cancel = () => this.$modal.cancel()

  private async send() {
    const { model, profile, $toast, $modal } = this
    try {
      if (!model.$validate()) throw model.$errors
      const saved = await this.saving(profile ? model.update() : model.create())
      // A creation that resolves to null counts as failed; for an edit null is let through.
      if (!profile && saved === null) throw new Error('The server has not added the contact')
    } catch (error) {
      // Faults are logged as well, but whatever was caught is thrown on, so the dialog is hidden
      // only after a successful save.
      if (isFault(error)) console.error(error)
      throw error
    }
    if (!profile)
      $toast.showI18nMessage({
        messageId: 'profile.create.contact.success.message',
        messageParams: { name: model.name ?? '' },
        type: 'info',
      })
    $modal.hide(model)
  }
}
