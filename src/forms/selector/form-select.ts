import { blockPromise } from '~/core-utilities/misc'
import type { InstanceNamed } from '~/domain/entities'
import type { Services } from '~/platform/services'

type Form = InstanceNamed<'FormDomain'>

/** One line that names the chosen form, and opens the choice. */
export class FormSelectorItemController {
  static readonly $inject = ['selectorsService']

  /** Bound */
  model?: Form | null

  constructor(private readonly selectorsService: Services['selectorsService']) {}

  /** A choice that is given up leaves the form as it was. */
  selectForm = blockPromise(() =>
    this.selectorsService.selectForm().then(
      (form) => {
        this.model = form as Form
      },
      () => {
        // Nothing was chosen.
      },
    ),
  )

  toString() {
    return this.model?.title ?? 'No Form Selected'
  }
}

/** `<form-select model="vm.form">` */
export const formSelect: angular.IComponentOptions = {
  bindings: { model: '=' },
  controller: FormSelectorItemController,
  controllerAs: 'formSelect',
  template: `
    <button type="button" class="ChoiceField ChoiceField_signed form-select"
      ng-click="formSelect.selectForm()">{{ formSelect.toString() }}</button>`,
}
