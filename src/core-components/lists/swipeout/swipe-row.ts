import angular from 'angular'
import { getWindowWidth, windowResizes$ } from '~/core-utilities/window-size'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { recognizePans } from '~/platform/pan-gesture'
import { drawRowActions } from './row-actions'
import { getWidths } from './swipe-geometry'
import { watchTouchesBeside } from './swipe-listeners'
import { SwipeMachine } from './swipe-machine'
import './swipeout.css'

/** From this width on, a row shows its buttons without a swipe. */
const WIDE = 680

const isWide = () => getWindowWidth() >= WIDE

/**
 * `Swipeout` for page templates. What is written once is offered at the end of the row and by a swipe:
 *
 *   <swipe-row ng-repeat="form in forms">
 *     <div class="item" on-press="open(form)">
 *       …
 *       <span class="item-trail">
 *         <row-action p="Edit" title="Edit" ng-click="edit(form)"></row-action>
 *         <row-action p="Trash" title="Delete" class="Swipeout-btn_danger" ng-click="remove(form)"></row-action>
 *       </span>
 *     </div>
 *   </swipe-row>
 */
const swipeRow = (): angular.IDirective => ({
  restrict: 'E',
  compile(template) {
    template.addClass('Swipeout')
    template.children().eq(0).addClass('Swipeout-content')
    drawRowActions(template[0] as Element)
    return link
  },
})

function link(scope: angular.IScope, element: JQLite) {
  const [content, buttons] = Array.from(element.children()) as [HTMLElement, HTMLElement]
  let stopTouches = () => {}
  const machine = new SwipeMachine({
    measure: () => getWidths(content.offsetWidth, 0, buttons.childElementCount),
    draw({ offset, right }) {
      content.style.transform = offset ? `translateX(${offset}px)` : ''
      buttons.style.width = `${right}px`
    },
    onOpen() {
      stopTouches = watchTouchesBeside(
        (target) => buttons.contains(target),
        () => machine.requestClose(),
      )
    },
    onClose: () => stopTouches(),
  })
  const stopPans = recognizePans(content, {
    onStart: () => isWide() || machine.startPan(),
    onMove: (distance) => machine.movePan(distance),
    onEnd: (distance) => machine.endPan(distance),
  })
  const resizing = windowResizes$.subscribe(() => {
    if (isWide()) machine.close()
  })
  buttons.addEventListener('click', () => machine.requestClose())
  // What lies aside is not pressed by the tap that closes the row.
  const keepStill = (event: Event) => {
    if (!content.style.transform) return
    event.preventDefault()
    event.stopPropagation()
  }
  content.addEventListener('click', keepStill, { capture: true })

  scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
    stopPans()
    stopTouches()
    resizing.unsubscribe()
    machine.end()
  })
}

export const swipeRowModule = angular
  .module('app.core-components.swipe-row', [])
  .directive('swipeRow', swipeRow)
  // The row itself does the work for it.
  .directive('rowAction', () => ({ restrict: 'E' })).name
