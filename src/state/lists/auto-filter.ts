const readPath = (item: unknown, path: string) =>
  path
    .split('.')
    .reduce<unknown>((value, name) => (value as Record<string, unknown> | undefined)?.[name], item)

/**
 * A free-text filter over the texts at the given paths, such as "metadata.parentName". The threshold
 * is the share of the filter's words that must occur; above 0.99 it is every word.
 */
export function applyAutoFilter(
  properties: readonly string[],
  threshold = 0.6,
  caseSensitive = false,
) {
  const normalize = (text: string) => (caseSensitive ? text : text.toLowerCase())
  return (item: unknown, filter = '') => {
    const words = normalize(filter).split(' ').filter(Boolean)
    const texts = properties
      .map((path) => readPath(item, path))
      .filter((value) => typeof value === 'string')
      .map(normalize)
    const occurs = (word: string) => texts.some((text) => text.includes(word))
    return threshold > 0.99
      ? words.every(occurs)
      : words.filter(occurs).length / words.length >= threshold
  }
}
