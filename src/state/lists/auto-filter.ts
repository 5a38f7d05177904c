import { toSearchText } from '~/core-utilities/lists'

const readPath = (item: unknown, path: readonly string[]) => {
  let value = item
  for (const name of path) value = (value as Record<string, unknown> | null | undefined)?.[name]
  return value
}

/**
 * A free-text filter over the texts at the given paths, such as "metadata.parentName". The threshold
 * is the share of the filter's words that must occur; above 0.99 it is every word.
 */
export function applyAutoFilter(
  properties: readonly string[],
  threshold = 0.6,
  caseSensitive = false,
) {
  const needsAll = threshold > 0.99
  const paths = properties.map((path) => path.split('.'))
  const normalize = (text: string) => (caseSensitive ? text.normalize() : toSearchText(text))
  const readWords = (filter: string) => normalize(filter).split(' ').filter(Boolean)
  // One filter is tried on thousands of items in a row.
  let latest = { filter: '', words: [] as string[] }

  return (item: unknown, filter = '') => {
    if (filter !== latest.filter) latest = { filter, words: readWords(filter) }
    const { words } = latest
    if (words.length === 0) return needsAll
    const texts: string[] = []
    for (const path of paths) {
      const value = readPath(item, path)
      if (typeof value === 'string') texts.push(normalize(value))
    }
    const occurs = (word: string) => texts.some((text) => text.includes(word))
    return needsAll ? words.every(occurs) : words.filter(occurs).length / words.length >= threshold
  }
}
