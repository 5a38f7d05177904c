import type angular from 'angular'
import type { Popover } from '~/core-components/overlays/kit-bindings'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import type { OptionsSet, ParsedOptions } from './options-expression'

interface ListScope extends angular.IScope {
  select(key: string): void
  selection: unknown
}

interface List {
  markup: string
  scope: ListScope
  popover: Popover
}

/** Shows the label of the chosen option, and opens the list of all of them. */
export class PopoverSelectController {
  static $inject = [
    '$scope',
    '$element',
    '$attrs',
    '$rootScope',
    '$popover',
    '$selectOptions',
    'popoverSelectTemplateService',
  ]

  private model?: angular.INgModelController
  private readonly parsed: ParsedOptions
  private options: OptionsSet
  private list?: List

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $element: JQLite,
    private readonly $attrs: angular.IAttributes,
    private readonly $rootScope: angular.IRootScopeService,
    private readonly $popover: Services['$popover'],
    $selectOptions: Services['$selectOptions'],
    private readonly lists: Services['popoverSelectTemplateService'],
  ) {
    this.parsed = $selectOptions.parseOptionsExpression($attrs.options, $scope, $attrs)
    this.options = this.parsed.getOptions()
  }

  /** Follows the options and the value from here on. */
  bind(model: angular.INgModelController) {
    const { $scope } = this
    this.model = model
    model.$render = () => this.writeValue(model.$viewValue)
    $scope.$watchCollection(this.parsed.getWatchables, () => this.updateOptions())
    if (this.parsed.trackBy)
      $scope.$watch(
        () => this.parsed.getTrackByValue(model.$viewValue),
        () => model.$render(),
      )
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => this.removeList())
  }

  readValue(): unknown {
    return this.model?.$modelValue
  }

  /** Only shows the value: a change of the model is no choice of the user's. */
  writeValue(value: unknown) {
    const option = this.options.getOptionFromViewValue(value) ?? this.options.getNullOption()
    this.$element.text(option.label ?? '')
  }

  /** The list is built when it is first asked for, as a form has dozens of selects. */
  showOptions(event: Event) {
    this.list ??= this.buildList(this.drawList())
    this.list.scope.selection = this.readValue()
    this.list.popover.show(event)
  }

  private select(key: string) {
    // First, so that a question that the choice opens gives the focus back to the field.
    this.list?.popover.hide()
    const { options, model } = this
    const option = options.selectValueMap[key]
    const current = options.getOptionFromViewValue(model?.$viewValue)
    // An option that went while the list was open chooses nothing.
    if (option ? option !== current : options.nullable) {
      const value = option?.viewValue ?? null
      model?.$setViewValue(value)
      this.writeValue(value)
    }
    if (this.list) this.list.scope.selection = this.readValue()
  }

  private updateOptions() {
    this.options = this.parsed.getOptions()
    if (this.list && this.list.markup !== this.drawList()) this.removeList()
    this.model?.$render()
  }

  private drawList() {
    const { nullable, multiple } = this.$attrs
    return this.lists.generatePopoverTemplate({ ...this.options, nullable, multiple })
  }

  private buildList(markup: string): List {
    const scope = Object.assign(this.$rootScope.$new(), {
      select: (key: string) => this.select(key),
      selection: null,
    })
    return { markup, scope, popover: this.$popover.fromTemplate(markup, { scope }) }
  }

  private removeList() {
    this.list?.popover.remove()
    this.list?.scope.$destroy()
    this.list = undefined
  }
}
