const characters = new Intl.Segmenter()

/** The beginning of a text, without half an emoji or a letter that lost its accent at the end. */
export function cutText(text: string, max: number) {
  if (text.length <= max) return text
  let end = 0
  for (const { index, segment } of characters.segment(text)) {
    if (index + segment.length > max) break
    end = index + segment.length
  }
  return text.slice(0, end)
}
