/*
 * Shows a button that folds out one editor for each advanced option of a field. The names come
 * from the field's own options, filtered by the constraints of its type, and each editor changes
 * those options in place.
 */
import { OPTIONS_CONSTRAINTS } from '~/forms/fields/field-options'
import type { FormField, OptionName } from '~/forms/fields/form-field'

/** The rules for the answers to a question, out of the way until they are wanted. */
export class FormOptionsController {
  /** Bound */
  model!: FormField
  /**
   * Folding in removes the editors altogether; the values survive because they live on the model.
   */
  showOptions = false

  getNames() {
    // Builds a new array at each digest; tracking by name lets the rows, and the focus in them,
    // stay.
    const { options, type } = this.model
    return Object.keys(options).filter((name) => this.showOption(name as OptionName, type))
  }

  private showOption(name: OptionName, type = this.model.type) {
    // An unknown type or an option without constraints gives undefined here, and so stays hidden.
    return OPTIONS_CONSTRAINTS[type]?.[name]?.advancedOption === true
  }
}

/** `<form-options model="field">` */
export const formOptions = (): angular.IDirective => ({
  restrict: 'E',
  scope: { model: '<' },
  controller: FormOptionsController,
  controllerAs: 'formOptions',
  bindToController: true,
  template: `
    <button type="button" class="FieldOptions__head" aria-expanded="{{ formOptions.showOptions }}"
      ng-click="formOptions.showOptions = !formOptions.showOptions">
      {{ ::'forms.options.advanced' | translate }}
      <svg-icon aria-hidden="true" p="{{ formOptions.showOptions ? 'Up' : 'Down' }}"></svg-icon>
    </button>
    <div class="FieldOptions" ng-if="formOptions.showOptions">
      <form-option ng-repeat="name in formOptions.getNames() track by name"
        model="formOptions.model.options" field="formOptions.model" option="name"></form-option>
    </div>`,
})
