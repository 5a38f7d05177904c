/*
 * Links an AngularJS model to the select's text and its popover. Options are parsed on
 * construction, but nothing is followed until `bind` hands over the model. From then on changes of
 * the model or the options redraw the text, while a chosen row comes back as a key and is written
 * to the model only if it differs from the current option.
 */
import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { OptionPopover, POPOVER_SERVICES } from './option-popover'
import type { OptionsSet, ParsedOptions } from './options-expression'
import type { PopoverContent } from './popover-options'

/** Shows the label of the chosen option, and opens the list of all of them. */
export class PopoverSelectController {
  /**
   * The order must match the constructor's parameters, with the popover's three services last.
   */
  static $inject = ['$scope', '$element', '$attrs', '$selectOptions', ...POPOVER_SERVICES]

  private model?: angular.INgModelController
  private readonly parsed: ParsedOptions
  private options: OptionsSet
  private readonly popover: OptionPopover

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $element: JQLite,
    private readonly $attrs: angular.IAttributes,
    $selectOptions: Services['$selectOptions'],
    $rootScope: angular.IRootScopeService,
    $popover: Services['$popover'],
    popoverSelectTemplateService: Services['popoverSelectTemplateService'],
  ) {
    const services = { $rootScope, $popover, popoverSelectTemplateService }
    this.popover = new OptionPopover(services, (key) => this.select(key))
    this.parsed = $selectOptions.parseOptionsExpression($attrs.options, $scope, $attrs)
    this.options = this.parsed.getOptions()
  }

  /** Follows the options and the value from here on. */
  bind(model: angular.INgModelController) {
    const { $scope } = this
    this.model = model
    model.$render = () => this.writeValue(model.$viewValue)
    $scope.$watchCollection(this.parsed.getWatchables, () => this.updateOptions())
    // The model calls `$render` when its value is replaced, not when the object is altered in
    // place; watching the tracked key catches that too.
    if (this.parsed.trackBy)
      $scope.$watch(
        () => this.parsed.getTrackByValue(model.$viewValue),
        () => model.$render(),
      )
    // The popover's scope hangs from the root scope, so it does not go away together with this
    // one.
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => this.popover.remove())
  }

  readValue(): unknown {
    return this.model?.$modelValue
  }

  /** Only shows the value: a change of the model is no choice of the user's. */
  writeValue(value: unknown) {
    // A value without an option shows the label for nothing, and the model is left as it is.
    const option = this.options.getOptionFromViewValue(value) ?? this.options.getNullOption()
    this.$element.text(option.label ?? '')
  }

  showOptions(event: Event) {
    this.popover.show(event, this.readValue(), this.getContent())
  }

  private select(key: string) {
    const { options, model } = this
    // Options come from one set, so comparing them by identity is enough: pressing the row already
    // shown leaves the model alone. The row for nothing has no entry here and passes only when the
    // select is nullable, which writes null.
    const option = options.selectValueMap[key]
    const current = options.getOptionFromViewValue(model?.$viewValue)
    // An option that went while the list was open chooses nothing.
    if (option ? option !== current : options.nullable) {
      const value = option?.viewValue ?? null
      model?.$setViewValue(value)
      this.writeValue(value)
    }
  }

  private updateOptions() {
    // The options come first, since both the popover's content and the redrawn label are read from
    // them.
    this.options = this.parsed.getOptions()
    this.popover.update(this.getContent())
    this.model?.$render()
  }

  private getContent(): PopoverContent {
    const { nullable, multiple } = this.$attrs
    return { ...this.options, nullable, multiple }
  }
}
