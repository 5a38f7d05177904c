import type angular from 'angular'
import { blockPromise } from '~/core-utilities/misc'
import type { FieldType } from '~/forms/fields/field-type'
import type { FieldOptions, FormField } from '~/forms/fields/form-field'
import { getOfferedItems } from '~/forms/fields/offered-items'
import type { Services } from '~/platform/services'
import {
  type BuilderApi,
  CARD_MODES,
  type CardApi,
  type CardMode,
  CHANGE_MODE,
  type ModeChange,
} from './builder-api'
import { labelOf, OFFERED_TYPES } from './field-labels'

/** As many rows as the sample of a list shows. */
const SAMPLE_SIZE = 3

const DELETION = {
  body: [
    'Are you sure you want to delete this field?',
    'Deleting it means that it will no longer be available in new uses of this form. This action cannot be undone.',
    '',
  ].join('\n'),
  optionLabel: 'Also remove field from existing responses.',
  okayLabel: 'default.delete.confirm.label',
  cancelLabel: 'default.no.label',
}

/** One question of a form that is built: closed it shows a sample, open it can be edited. */
export class FormFieldBuilderController {
  static readonly $inject = ['$scope', '$popup', 'FormUtils']

  readonly offeredTypes = OFFERED_TYPES
  // Bound
  model!: FormField
  fieldApi?: Partial<CardApi>
  builderApi?: Partial<BuilderApi>
  currentMode?: CardMode
  /** What the field had as each of its types: a type that is chosen again brings it back. */
  private readonly fieldOptionsCache: { [Type in FieldType]?: FieldOptions } = {}

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $popup: Services['$popup'],
    private readonly FormUtils: Services['FormUtils'],
  ) {}

  $onInit() {
    Object.assign(this.fieldApi ?? {}, {
      getMode: () => this.currentMode,
      setMode: (mode: CardMode) => this.setMode(mode),
    })
  }

  get label() {
    return labelOf(this.model.type)
  }

  get type() {
    return this.model.type
  }

  set type(type: FieldType) {
    const { model, fieldOptionsCache, FormUtils } = this
    if (type === model.type) return
    fieldOptionsCache[model.type] = model.options
    fieldOptionsCache[type] ??= FormUtils.generateOptions(type)
    model.type = type
    model.options = fieldOptionsCache[type]
  }

  /** The first choices of a list, and a sign for all others. */
  get sampleItems() {
    const labels = getOfferedItems(this.model.options).map(({ label }) => label)
    if (!this.model.options.selectMany) return labels.slice(0, 1)
    return labels.length > SAMPLE_SIZE ? [...labels.slice(0, SAMPLE_SIZE - 1), '…'] : labels
  }

  toggleEditMode() {
    const { $scope, model } = this
    const mode = this.currentMode === 'builder-edit' ? 'builder-view' : 'builder-edit'
    if (mode === 'builder-view') this.dropEmptyItems()
    this.setMode(mode)
    $scope.$emit(CHANGE_MODE, { field: model, mode } satisfies ModeChange)
  }

  /** Asks first when there may be answers to the question. */
  deleteField = blockPromise(() => {
    const { builderApi, model } = this
    if (!builderApi?.removeField) return console.warn('builder api not found!')
    if (!builderApi.isFieldPersisted?.(model)) return builderApi.removeField(model)
    return this.$popup.checkboxConfirm(DELETION).then((answer) => {
      if (!answer?.confirm) return
      if (answer.option) builderApi.removeField?.(model)
      else builderApi.retireField?.(model)
    })
  })

  private setMode(mode: CardMode) {
    if (!CARD_MODES.includes(mode))
      throw new Error(`A field card is in one of the modes ${CARD_MODES.join(', ')}, not "${mode}"`)
    this.currentMode = mode
  }

  private dropEmptyItems() {
    const { type, options } = this.model
    if (type === 'list') options.items = getOfferedItems(options)
  }
}
