import type { Page } from './page'

/** The pages that an outlet keeps alive, the one shown last at the end. */
export class PageCache {
  private pages: Page[] = []

  constructor(private readonly capacity: number) {}

  find(key: string) {
    return this.pages.find((page) => page.key === key && !page.isRebuilt)
  }

  add(page: Page) {
    this.pages.push(page)
  }

  /**
   * Puts the shown page last, and drops what is over the capacity or may not be kept; but not the
   * page that is to show next.
   */
  show(page: Page, next?: Page) {
    const others = this.pages.filter(
      (other) => other !== page && (!other.isRebuilt || other === next),
    )
    this.keep([...others.slice(Math.max(0, others.length - this.capacity + 1)), page])
  }

  clear(...except: (Page | undefined)[]) {
    this.keep(this.pages.filter((page) => except.includes(page)))
  }

  private keep(kept: Page[]) {
    for (const page of this.pages.filter((it) => !kept.includes(it))) page.destroy()
    this.pages = kept
  }
}
