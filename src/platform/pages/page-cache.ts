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

  /** Puts the shown page last, and drops what is over the capacity or may not be kept. */
  show(page: Page, next = page) {
    const needed = [...new Set([next, page])]
    const others = this.pages.filter((other) => !needed.includes(other) && !other.isRebuilt)
    const excess = others.length + needed.length - this.capacity
    this.keep([...others.slice(Math.max(0, excess)), ...needed])
  }

  drop(page: Page) {
    this.keep(this.pages.filter((other) => other !== page))
  }

  clear(...except: (Page | undefined)[]) {
    this.keep(this.pages.filter((page) => except.includes(page)))
  }

  private keep(kept: Page[]) {
    for (const page of this.pages.filter((it) => !kept.includes(it))) page.destroy()
    this.pages = kept
  }
}
