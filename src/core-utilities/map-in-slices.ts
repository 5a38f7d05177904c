/** In ms: so long the page waits for its turn. */
const SLICE = 10

const nextTurn = () => new Promise((resolve) => setTimeout(resolve))

/** `map` for lists so long that the page would stand still meanwhile. */
export async function mapInSlices<Item, Result>(
  items: readonly Item[],
  work: (item: Item, index: number) => Result,
) {
  const results: Result[] = []
  let end = performance.now() + SLICE
  for (const [index, item] of items.entries()) {
    if (performance.now() > end) {
      await nextTurn()
      end = performance.now() + SLICE
    }
    results.push(work(item, index))
  }
  return results
}
