import type { ItemMap, ListItem } from './list-state'

/** Copies a map of thousands of items. Spreading one takes half as long again. */
export function copyItems<Item>(items: Record<string, Item>) {
  const copy: Record<string, Item> = {}
  for (const id in items) copy[id] = items[id] as Item
  return copy
}

interface Contents {
  ids: readonly string[]
  items: readonly unknown[]
}

/** A map of a slice never changes. Going through one of thousands takes longer than all that is asked of its items. */
const contentsOfMaps = new WeakMap<object, Contents>()

function readContents(map: ItemMap<unknown>): Contents {
  const known = contentsOfMaps.get(map)
  if (known) return known
  const ids: string[] = []
  const items: unknown[] = []
  // `Object.values` takes four times as long.
  for (const id in map) {
    ids.push(id)
    items.push(map[id])
  }
  const contents = { ids, items }
  contentsOfMaps.set(map, contents)
  return contents
}

export const listItems = <Item>(map: ItemMap<Item>) =>
  readContents(map).items as readonly ListItem<Item>[]

/** The map with the items that `change` gives, or the very same when it gives all of them back. */
export function changeItems<Item>(
  map: ItemMap<Item>,
  change: (item: ListItem<Item>, id: string) => ListItem<Item>,
): ItemMap<Item> {
  const { ids } = readContents(map)
  const former = listItems(map)
  const items = former.map((item, index) => change(item, ids[index] as string))
  if (items.every((item, index) => item === former[index])) return map
  const changed: ItemMap<Item> = {}
  for (const [index, id] of ids.entries()) changed[id] = items[index] as ListItem<Item>
  contentsOfMaps.set(changed, { ids, items })
  return changed
}
