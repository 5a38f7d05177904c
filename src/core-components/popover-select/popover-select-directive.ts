/*
 * Links the drop-down element to its controller, and lets an element around it open the same
 * select. While linking, the select hands its controller to the nearest container above it, if
 * there is one, binds its model and starts to listen for clicks and keys. The container listens
 * for clicks alone and passes them to whichever select is registered. Both listen through one
 * helper, which stops each event that it handles.
 */
import type angular from 'angular'
import { injectable } from '~/platform/services'
import { PopoverSelectController } from './popover-select-controller'

type Opener = Pick<PopoverSelectController, 'showOptions'>

/** What a select finds around it, so that a tap anywhere on a row opens it. */
export class PopoverSelectContainer {
  selectCtrl: Opener | null = null

  /**
   * A later select replaces an earlier one, so a container opens one select at most.
   */
  register(selector: Opener) {
    this.selectCtrl = selector
  }

  unregister() {
    this.selectCtrl = null
  }
}

const openOn = (
  element: JQLite,
  events: string,
  scope: angular.IScope,
  getSelect: () => Opener | null,
) =>
  element.on(events, (event) => {
    // Looked up at each event, because a container can get its listener before any select has
    // registered. With none, the event passes on untouched.
    const select = getSelect()
    const { key } = event as unknown as { key?: string }
    // Other keys keep their usual effect, so Tab still moves the focus on.
    if (!select || (event.type === 'keydown' && key !== 'Enter' && key !== ' ')) return
    event.preventDefault()
    // The container is an ancestor of the select; without this, a click on the select would bubble
    // up and call `showOptions` a second time.
    event.stopPropagation()
    // The listener runs outside of AngularJS's digest, so the change has to be applied here.
    scope.$apply(() => select.showOptions(event as unknown as Event))
  })

/**
 * `<popover-select ng-model="task.milestone" options="it.id as it.name for it in vm.milestones"
 * nullable="'tasks.misc.label' | translate">` is the drop-down of page templates.
 */
export const popoverSelect = injectable(
  [],
  (): angular.IDirective<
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
      attributes.$set('role', 'button')
      attributes.$set('aria-haspopup', 'menu')
      // Without a tabindex the element could not take the focus, and the key listener would be of
      // no use. One set in the template is kept, "0" included, as it is a non-empty string.
      if (!attributes.tabindex) attributes.$set('tabindex', '0')
      openOn(element, 'click keydown', scope, () => select)
    },
  }),
)

export const popoverSelectContainer = injectable(
  [],
  (): angular.IDirective<angular.IScope, JQLite, angular.IAttributes, PopoverSelectContainer> => ({
    restrict: 'A',
    controller: PopoverSelectContainer,
    link(scope, element, _attributes, container) {
      openOn(element, 'click', scope, () => container?.selectCtrl ?? null)
      scope.$on('$destroy', () => container?.unregister())
    },
  }),
)
