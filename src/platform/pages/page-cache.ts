import type angular from 'angular'

export interface Page {
  key: string
  stateName: string
  element: HTMLElement
  scope: angular.IScope
  /** Built anew at every visit. */
  isRebuilt: boolean
}

/** The pages that an outlet keeps alive, the one shown last at the end. */
export class PageCache {
  private pages: Page[] = []

  constructor(private readonly capacity: number) {}

  find(key: string) {
    return this.pages.find((page) => page.key === key && !page.isRebuilt)
  }

  /** Puts the page last, and drops what is over the capacity or may not be kept. */
  show(page: Page) {
    const others = this.pages.filter((other) => other !== page)
    const kept = others.filter((other) => !other.isRebuilt).slice(-Math.max(this.capacity - 1, 0))
    this.drop(others.filter((other) => !kept.includes(other)))
    this.pages = [...kept, page]
  }

  /** Drops all pages but the given one. */
  clear(except?: Page) {
    this.drop(this.pages.filter((page) => page !== except))
    this.pages = this.pages.filter((page) => page === except)
  }

  private drop(pages: Page[]) {
    for (const { scope, element } of pages) {
      scope.$destroy()
      element.remove()
    }
  }
}
