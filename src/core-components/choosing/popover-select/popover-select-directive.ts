/*
 * Ties the drop-down of page templates to AngularJS. On linking, a select registers with the
 * container around it, if there is one, then binds its model and makes its element act as a
 * button. A tap on the select and a click on the container both end in `open`, which shows the
 * options within a digest.
 */
import type angular from 'angular'
import { actAsButton } from '~/core-components/buttons/act-as-button'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { PopoverSelectController } from './popover-select-controller'
import '~/core-components/choosing/choice-field.css'

type Opener = Pick<PopoverSelectController, 'showOptions'>

/** What a select finds around it, so that a tap anywhere on a row opens it. */
export class PopoverSelectContainer {
  /**
   * There is one place only, so a second select that registers here replaces the first.
   */
  selectCtrl: Opener | null = null

  register(selector: Opener) {
    this.selectCtrl = selector
  }

  unregister() {
    this.selectCtrl = null
  }
}

/**
 * Stopping the event keeps a tap on the select itself from going on to the container, whose
 * handler would open it again. DOM events arrive outside a digest, hence `$apply`.
 */
const open = (scope: angular.IScope, select: Opener, event: Event) => {
  event.preventDefault()
  event.stopPropagation()
  scope.$apply(() => select.showOptions(event))
}

/**
 * `<popover-select ng-model="task.milestone" options="it.id as it.name for it in vm.milestones"
 * nullable="'tasks.misc.label' | translate">` is the drop-down of page templates.
 */
export const popoverSelect = (): angular.IDirective<
  angular.IScope,
  JQLite,
  angular.IAttributes,
  [PopoverSelectController, angular.INgModelController, PopoverSelectContainer | null]
> => ({
  restrict: 'E',
  require: ['popoverSelect', 'ngModel', '?^^popoverSelectContainer'] as never,
  controller: PopoverSelectController,
  link(scope, element, attributes, controllers) {
    if (!controllers) return
    const [select, model, container] = controllers
    container?.register(select)
    select.bind(model)
    attributes.$addClass('ChoiceField ChoiceField_signed')
    attributes.$set('aria-haspopup', 'menu')
    actAsButton(element, (event) => open(scope, select, event))
  },
})

export const popoverSelectContainer = (): angular.IDirective<
  angular.IScope,
  JQLite,
  angular.IAttributes,
  PopoverSelectContainer
> => ({
  restrict: 'A',
  controller: PopoverSelectContainer,
  link(scope, element, _attributes, container) {
    // While no select is registered, a click passes through untouched, neither prevented nor
    // stopped.
    element.on('click', (event) => {
      if (container?.selectCtrl) open(scope, container.selectCtrl, event as unknown as Event)
    })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => container?.unregister())
  },
})
