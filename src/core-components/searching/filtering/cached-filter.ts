import { replaceArrayContents } from '~/core-utilities/lists'

export const DEFAULT_PAGE_SIZE = 20

/** The result of one list's filter, of which the first page shows until more is asked for. */
export class CachedFilter<Item = unknown> {
  readonly filtered: Item[] = []
  /** Screens hold this array, so it changes in place. */
  readonly rendered: Item[] = []
  /** How many entries the next rendering shows, a full page at least. */
  pageBufferRemaining: number

  constructor(readonly pageSize = DEFAULT_PAGE_SIZE) {
    this.pageBufferRemaining = pageSize
  }

  get hasMore() {
    return this.rendered.length < this.filtered.length
  }

  update(result: readonly Item[] | Record<string, Item>) {
    replaceArrayContents(this.filtered, result)
    this.render()
  }

  addPage() {
    this.pageBufferRemaining = Math.min(this.filtered.length, this.pageSize + this.rendered.length)
  }

  render() {
    this.addOne()
  }

  /** Renders with the given entry, however far down it stands. */
  addOne(instance?: Item) {
    const leastCount = Math.min(this.pageSize, this.filtered.length)
    this.pageBufferRemaining = Math.max(this.pageBufferRemaining, leastCount)
    this.rendered.length = 0
    for (const item of this.filtered) {
      const isWanted = instance !== undefined && item === instance
      if (!isWanted && this.pageBufferRemaining <= 0) continue
      this.rendered.push(item)
      if (!isWanted) this.pageBufferRemaining -= 1
    }
  }
}
