import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

/** As much again as the page shows, above and below it. */
const MARGIN = '100%'

/** Tells of each element when it is about to be scrolled into sight, and when it is far away. */
class NearWatch {
  private readonly followed = new Map<Element, (isNear: boolean) => void>()
  private readonly observer: IntersectionObserver

  constructor(root: Element | null) {
    const tell = (entries: IntersectionObserverEntry[]) => {
      for (const { isIntersecting, target } of entries) this.followed.get(target)?.(isIntersecting)
    }
    this.observer = new IntersectionObserver(tell, { root, rootMargin: MARGIN })
  }

  follow(element: Element, onMove: (isNear: boolean) => void) {
    this.followed.set(element, onMove)
    this.observer.observe(element)
  }

  forget(element: Element) {
    this.followed.delete(element)
    this.observer.unobserve(element)
  }
}

const watches = new WeakMap<Element, NearWatch>()

function watchIn(pane: Element) {
  const watch = watches.get(pane) ?? new NearWatch(pane)
  watches.set(pane, watch)
  return watch
}

/** `when-near="isNear = true"` runs when the row comes near. Far away it takes no part in updates. */
export const whenNear = (): angular.IDirective => ({
  restrict: 'A',
  link(scope, element, attributes) {
    const row = element[0] as HTMLElement
    const pane = row.closest('.Page__scroll')
    if (!pane) return
    const watch = watchIn(pane)
    watch.follow(row, (isNear) => {
      if (!isNear) return scope.$suspend()
      scope.$resume()
      // Many rows come near at once: they share one update of the page.
      scope.$applyAsync(attributes.whenNear)
    })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => watch.forget(row))
  },
})
