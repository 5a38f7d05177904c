import type angular from 'angular'
import { startWith } from 'rxjs'
import { getWindowWidth, windowResizes$ } from '~/core-utilities/window-size'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { defineSlidingRows } from '~/platform/sliding-rows'

/** From this width on, a row shows its buttons without a swipe. */
const WIDE = 680

/** Lets the rows of `<ion-item-sliding>` be swiped on narrow windows only. */
export const ionItemSliding = (): angular.IDirective => ({
  restrict: 'E',
  link(scope, element) {
    defineSlidingRows()
    const row = element[0] as unknown as HTMLIonItemSlidingElement
    const following = windowResizes$.pipe(startWith(null)).subscribe(() => {
      const isWide = getWindowWidth() >= WIDE
      if (isWide && !row.disabled) row.close?.()
      row.disabled = isWide
    })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => following.unsubscribe())
  },
})
