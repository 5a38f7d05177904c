/** So many records a device names at once; fewer are the last of those that it holds. */
export const WHOLE_PAGE = 500

/** Besides the one that asks. */
const MOST_WINDOWS = 3

/** Up to where in the list a page reaches that declares its size. */
export const endOf = ({ page, pageSize }: { page: number; pageSize: number }) =>
  page * WHOLE_PAGE + pageSize

/**
 * What one device holds of a list. It names that in pages, in the order of its own screen: so whether it
 * lacks a record shows only on the last one.
 */
export class HeldList {
  /** Ids that it read or has named, even if it let go of them since. An answer to it may get lost. */
  private readonly known = new Set<string>()
  /** What its synchronisations name, the latest last: two windows of a browser have theirs side by side. */
  private namings: { pages: string[][]; isOver: boolean }[] = []

  give(ids: string[]) {
    for (const id of ids) this.known.add(id)
  }

  /** Takes in a page, and tells what of the list no page has named yet, and whether it was the last. */
  name(page: number, ids: string[], listed: string[]) {
    if (page === 0) this.begin()
    const naming =
      this.namings.find(({ pages }) => pages.length === page) ??
      // Asked again, as no answer came.
      this.namings.findLast(({ pages }) => pages.length > page)
    // Without the pages before it, nobody knows what they named.
    if (!naming) return { unnamed: new Set(listed), isLast: false }
    naming.pages[page] = ids
    const named = new Set(naming.pages.slice(0, page + 1).flat())
    const unnamed = listed.filter((id) => !named.has(id))
    const isLast =
      ids.length < WHOLE_PAGE || (this.known.size > 0 && !unnamed.some((id) => this.known.has(id)))
    naming.isOver = isLast
    return { unnamed: new Set(unnamed), isLast }
  }

  private begin() {
    for (const { pages } of this.namings) this.give(pages.flat())
    const running = this.namings.filter(({ isOver }) => !isOver).slice(-MOST_WINDOWS)
    this.namings = [...running, { pages: [], isOver: false }]
  }
}
