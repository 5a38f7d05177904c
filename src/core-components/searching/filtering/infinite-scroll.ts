import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

export const INFINITE_SCROLL_COMPLETE = 'scroll.infiniteScrollComplete'

/** How far before the list's end it is reached, of the pane's height. */
const DISTANCE = '5%'

/**
 * `<infinite-scroll ng-if="vm.hasMore('rows')" on-infinite="vm.loadMore('rows')">` stands under a
 * list and asks for more whenever the list's end is in sight: also before anything has been scrolled,
 * when the rows do not fill their pane.
 */
export const infiniteScroll = (): angular.IDirective<angular.IScope & { onInfinite(): void }> => ({
  restrict: 'E',
  scope: { onInfinite: '&' },
  link(scope, element) {
    const end = element[0] as HTMLElement
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.at(-1)?.isIntersecting) scope.$apply(() => scope.onInfinite())
      },
      { root: end.closest('.scroll-content'), rootMargin: `0px 0px ${DISTANCE}` },
    )
    const look = () => {
      observer.disconnect()
      observer.observe(end)
    }
    look()
    scope.$on(INFINITE_SCROLL_COMPLETE, look)
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => observer.disconnect())
  },
})
