import type { Page } from './page'

/** Something was begun there. What each visit builds anew nobody would find again. */
const isNeeded = ({ isRebuilt, presence }: Page) => !isRebuilt && presence.isNeeded()

/** The pages that an outlet keeps alive, the one shown last at the end. */
export class PageCache {
  private pages: Page[] = []

  /** Pages that are still needed take no room from the others. */
  constructor(private readonly capacity: number) {}

  find(key: string) {
    return this.pages.find((page) => page.key === key && !page.isRebuilt)
  }

  add(page: Page) {
    this.pages.push(page)
  }

  /** Puts the shown page last, and drops what is over the capacity or may not be kept. */
  show(page: Page, next = page) {
    const shown = [...new Set([next, page])]
    const others = this.pages.filter((other) => !shown.includes(other) && !other.isRebuilt)
    const idle = others.filter((other) => !isNeeded(other))
    const excess = idle.slice(0, Math.max(0, idle.length + shown.length - this.capacity))
    this.keep([...others.filter((other) => !excess.includes(other)), ...shown])
  }

  drop(page: Page) {
    this.keep(this.pages.filter((other) => other !== page))
  }

  clear(...except: (Page | undefined)[]) {
    this.keep(this.pages.filter((page) => except.includes(page)))
  }

  /** Leaves what was begun. */
  clearIdle(...except: (Page | undefined)[]) {
    this.clear(...except, ...this.pages.filter(isNeeded))
  }

  private keep(kept: Page[]) {
    for (const page of this.pages.filter((it) => !kept.includes(it))) page.destroy()
    this.pages = kept
  }
}
