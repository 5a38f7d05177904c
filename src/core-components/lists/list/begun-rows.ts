import type { DrawnRows } from './drawn-row'

/** What stands open, and what is still under way. The bar of a group folds other rows, not its own. */
const BEGUN = 'form, [aria-expanded=true]:not(.item-group-toggle), [aria-busy=true]'

/** Knows in which of the drawn rows a user would lose something if they went. */
export class BegunRows {
  private readonly edited = new Set<Element>()
  keys: readonly string[] = []

  constructor(private readonly rows: DrawnRows) {}

  noteEdit(field: Element) {
    this.edited.add(field)
  }

  find(holder: Element) {
    for (const field of this.edited) if (!field.isConnected) this.edited.delete(field)
    const { activeElement } = document
    const begun = [...this.edited, ...holder.querySelectorAll(BEGUN)]
    if (activeElement && holder.contains(activeElement)) begun.push(activeElement)
    this.keys = begun.flatMap((element) => this.getRowOf(element) ?? [])
  }

  private getRowOf(element: Element) {
    for (const [key, row] of this.rows)
      if (row.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_CONTAINED_BY) return key
  }
}
