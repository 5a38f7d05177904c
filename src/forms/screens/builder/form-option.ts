/*
 * Renders the editor for one option of a field. The controller looks up the constraint for the
 * field's type and the option's name, and from it derives the label, the choices and the mode; the
 * directive hands one template per mode to the transformer factory. Edits are written straight
 * into the bound options object, so whoever owns that object sees them at once.
 */
import type angular from 'angular'
import { OPTIONS_CONSTRAINTS } from '~/forms/fields/field-options'
import type { FieldOptions, FormField, OptionName } from '~/forms/fields/form-field'
import { injectable } from '~/platform/services'

/** Edits one option of a field, by the kind of its value. */
export class FormOptionController {
  static readonly $inject = ['$scope']

  // Bound
  model!: FieldOptions
  field!: FormField
  option!: OptionName
  currentMode?: string

  constructor(private readonly $scope: angular.IScope) {}

  $onInit() {
    // Keeps the last mode that was found: when the constraint lookup comes back empty, currentMode
    // is left as it was.
    this.$scope.$watch(
      () => this.mode,
      (mode) => {
        if (mode) this.currentMode = mode
      },
    )
  }

  /** A message key. */
  get label() {
    const { option, field } = this
    // Lower case applies to the whole key, so option "isNumber" of type "text_short" gives
    // "forms.text_short.options.isnumber.label".
    return option === 'required'
      ? 'forms.default.options.required.label'
      : `forms.${field.type}.options.${option}.label`.toLowerCase()
  }

  get choices() {
    return this.constraint?.inList
  }

  get value(): unknown {
    return this.model[this.option]
  }

  /** A number that is being typed is none yet; the option stays with the field all the same. */
  set value(value: unknown) {
    // Only undefined and null become null; false, 0 and an empty text are stored as they are. The
    // key has to remain, because the list of options is read from the keys of this object.
    Object.assign(this.model, { [this.option]: value ?? null })
  }

  private get constraint() {
    return OPTIONS_CONSTRAINTS[this.field.type]?.[this.option]
  }

  private get mode() {
    // A list of choices wins over the declared type, and even an empty list counts as one.
    return this.choices ? 'string-list' : this.constraint?.type
  }
}

const LABEL = '{{ formOption.label | translate }}'

const row = (control: string) =>
  `<label class="FieldOptions__row"><span>${LABEL}</span>${control}</label>`

const MODES = {
  boolean: row('<input type="checkbox" class="toggle" ng-model="formOption.value">'),
  number: row('<input decimal-number placeholder="" ng-model="formOption.value">'),
  string: row('<input type="text" placeholder="" ng-model="formOption.value">'),
  'string-list': `
    <div class="FieldOptions__row"><span>${LABEL}</span>
      <popover-select ng-model="formOption.value" options="it for it in formOption.choices">
      </popover-select>
    </div>`,
}

/**
 * Shared by the directive and the factory, since the templates of the modes reach the controller
 * by this alias.
 */
const BINDING = { controllerAs: 'formOption', bindToController: true }

/** `<form-option model="field.options" field="field" option="'required'">` */
export const formOption = injectable(
  ['TransformerDirectiveFactory'],
  (TransformerDirectiveFactory): angular.IDirective => ({
    restrict: 'E',
    scope: { model: '<', field: '<', option: '<' },
    ...BINDING,
    controller: FormOptionController,
    compile: TransformerDirectiveFactory({
      ...BINDING,
      modes: Object.entries(MODES).map(([name, template]) => ({
        name,
        template,
        defaultMode: name === 'boolean',
      })),
    }),
  }),
)
