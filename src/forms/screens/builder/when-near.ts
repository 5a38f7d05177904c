import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

/** As much again as the page shows, above and below it. */
const MARGIN = '100%'

/** Tells once of each element that is about to be scrolled into sight. */
class NearWatch {
  private readonly waiting = new Map<Element, () => void>()
  private readonly observer: IntersectionObserver

  constructor(root: Element | null) {
    const tell = (entries: IntersectionObserverEntry[]) => {
      for (const { isIntersecting, target } of entries)
        if (isIntersecting) {
          this.waiting.get(target)?.()
          this.forget(target)
        }
    }
    this.observer = new IntersectionObserver(tell, { root, rootMargin: MARGIN })
  }

  await(element: Element, onNear: () => void) {
    this.waiting.set(element, onNear)
    this.observer.observe(element)
  }

  forget(element: Element) {
    this.waiting.delete(element)
    this.observer.unobserve(element)
  }
}

const watches = new WeakMap<Element, NearWatch>()

function watchIn(pane: Element) {
  const watch = watches.get(pane) ?? new NearWatch(pane)
  watches.set(pane, watch)
  return watch
}

/** `when-near="isNear = true"` runs once the row comes near; unless it is so from the start. */
export const whenNear = (): angular.IDirective => ({
  restrict: 'A',
  link(scope, element, attributes) {
    const row = element[0] as HTMLElement
    const pane = row.closest('.Page__scroll')
    if (!pane || scope.$eval(attributes.isNear)) return
    const watch = watchIn(pane)
    // Many rows come near at once: they share one update of the page.
    watch.await(row, () => scope.$applyAsync(attributes.whenNear))
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => watch.forget(row))
  },
})
