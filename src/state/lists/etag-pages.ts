import type { ListSettings } from './list-options'
import type { ItemChanges, ListItem, ListItemMarks, ReduxObservableListState } from './list-state'

/** What one sync request tells of the items held. */
export interface ETagData {
  etags: Record<string, string>
  /** How many entries there are. */
  size: number
}

/** Takes entries from the given index on; `endAt` is the index of the last item looked at. */
export function extractEtagPage(
  items: readonly ListItemMarks[],
  startAt: number,
  pageSize: number,
) {
  const etags: Record<string, string> = {}
  let size = 0
  let index = startAt
  for (; index < items.length && size < pageSize; index += 1) {
    const { id, ETag } = items[index] as ListItemMarks
    if (!id || !ETag) continue
    etags[id] = ETag
    size += 1
  }
  return { endAt: index - 1, etagData: { etags, size } }
}

/** The displayed items with a version, cut into pages that follow one another without gaps. */
export function getEtagPages<Item, FilterOptions>(
  options: ListSettings<Item, FilterOptions>,
  state: ReduxObservableListState<Item, FilterOptions>,
): ETagData[] {
  const items = options.listToArray(options, state)
  const pages: ETagData[] = []
  for (let startAt = 0; startAt < items.length; ) {
    const { endAt, etagData } = extractEtagPage(items, startAt, options.syncPageSize)
    pages.push(etagData)
    startAt = endAt + 1
  }
  return pages
}

/** The page size to declare: whole pages that hold the items, at most one sync page. */
export const nearestPage = (listSize: number, pageSize: number, syncPageSize: number) =>
  Math.min(Math.max(Math.ceil(listSize / pageSize), 1) * pageSize, syncPageSize)

/**
 * Adds a page's changes to those of the pages before it, in place. The first change of an item stands;
 * one that is gone from a page may stand on another by now.
 */
export function mergeSyncListResults<Item>(target: ItemChanges<Item>, source: ItemChanges<Item>) {
  for (const [id, item] of Object.entries<ListItem<Item> | null>(source))
    if (!target[id]) target[id] = item
  return target
}
