/** A whole text that is one number, such as "-12", "3.50" or "1e5". */
const DECIMAL = /^-?\d+(\.\d*)?[df]?e?\d?$/i
const HEXADECIMAL = /^0x[\da-f]+$/i

/** "1 May, 10:30", "12/31/2020" and "Monday, May 1, 2020" begin like this, and read as dates. */
const DATE_BEGINNING =
  /^(?:(?:[\w ]{2,}|[\w ]+,[\w ]+|[\w ]+,[\w ]{2,},[\w ]+)\d:\d|\d{1,4}[/-]\d{1,4}[/-]\d{1,4}|\w+, \w+ \d+, \d{4})/

type ChunkValue = string | number

interface ParsedText {
  chunks: ChunkValue[]
  /** What a whole hexadecimal text is worth, else 0. */
  hexadecimal: number
  /** What a text that begins like a date reads as in ms, else 0. */
  date: number
}

function toValue(chunk: string): ChunkValue {
  const number = chunk.startsWith('0') ? 0 : Number.parseFloat(chunk)
  return Number.isFinite(number) && number !== 0 ? number : chunk || 0
}

function parse(text: string): ParsedText {
  const isHexadecimal = HEXADECIMAL.test(text)
  const isWhole = isHexadecimal || DECIMAL.test(text)
  return {
    chunks: (isWhole ? [text] : (text.match(/\d+|\D+/g) ?? [''])).map(toValue),
    hexadecimal: isHexadecimal ? Number(text) : 0,
    date: DATE_BEGINNING.test(text) ? Date.parse(text) : 0,
  }
}

const MOST_REMEMBERED = 20_000

/** Sorting asks for the same texts again and again. */
function rememberParsed(normalise: (text: string) => string) {
  const remembered = new Map<string, ParsedText>()
  return (text: string) => {
    const known = remembered.get(text)
    if (known) return known
    if (remembered.size >= MOST_REMEMBERED) remembered.clear()
    const parsed = parse(normalise(text).replace(/^ +| +$/g, ''))
    remembered.set(text, parsed)
    return parsed
  }
}

const parseExactly = rememberParsed((text) => text)
const parseIgnoringCase = rememberParsed((text) => text.toLowerCase())

const compare = <Value extends ChunkValue>(a: Value, b: Value) => (a < b ? -1 : a > b ? 1 : 0)

/** Decides between hexadecimal numbers and dates; 0 leaves the decision to the chunks. */
function compareWhole(a: ParsedText, b: ParsedText) {
  const keyOfA = a.hexadecimal || (a.chunks.length > 1 ? a.date : 0)
  const keyOfB = b.hexadecimal || (keyOfA ? b.date : 0)
  return keyOfB ? compare(keyOfA, keyOfB) : 0
}

const isNumeric = (value: ChunkValue) => typeof value === 'number' || Number.isFinite(Number(value))

/** Numbers rank before words; a missing chunk counts as 0. */
function compareChunks(a: ChunkValue = 0, b: ChunkValue = 0) {
  if (typeof a === 'number' && typeof b === 'number') return compare(a, b)
  if (isNumeric(a) !== isNumeric(b)) return isNumeric(a) ? -1 : 1
  return compare(`${a}`, `${b}`)
}

function compareAscending(a: ParsedText, b: ParsedText) {
  const result = compareWhole(a, b)
  if (result) return result
  const count = Math.max(a.chunks.length, b.chunks.length)
  for (let index = 0; index < count; index += 1) {
    // Neighbours in a long list often begin alike.
    if (a.chunks[index] === b.chunks[index]) continue
    const difference = compareChunks(a.chunks[index], b.chunks[index])
    if (difference) return difference
  }
  return 0
}

/**
 * Compares as people would: "file2" ranks before "file10". It sorts descending unless `ascending`
 * is true.
 */
export function naturalCompare(a: unknown, b: unknown, ascending = false, ignoreCase = false) {
  const parseText = ignoreCase ? parseIgnoringCase : parseExactly
  const result = compareAscending(parseText(String(a)), parseText(String(b)))
  return ascending || result === 0 ? result : -result
}
