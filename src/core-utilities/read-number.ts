/** Texts are set with another minus sign than the one that programs read. */
export const toPlainMinus = (text: string) => text.replace(/^\s*[\u2212\u2013]/, '-')

/** "1.234,5", "1 234,5", "1’234.5" or "1,234.5"; blanks that don't break a line count, too. */
const GROUPED =
  /^\s*([-+]?[1-9]\d{0,2}(?:([.,'’ \u00a0\u2009\u202f])\d{3})(?:\2\d{3})*)(?:(?!\2)[.,](\d+))?\s*$/

/** A point before three digits alone stands before decimals. */
const PLAIN = /^\s*[-+]?\d+\.\d+\s*$/

/** "1,500 kg", but not "1,5", "0,125" or "1,5000". */
const THOUSANDS = /^\s*[-+]?[1-9]\d{0,2}(,\d{3})+(?!\d)/

function toPlainNumber(text: string) {
  const [, whole, , decimals = ''] = (!PLAIN.test(text) && GROUPED.exec(text)) || []
  if (whole) return `${whole.replace(/[^-+\d]/g, '')}.${decimals}`
  return THOUSANDS.test(text)
    ? text.replace(THOUSANDS, (thousands) => thousands.replaceAll(',', ''))
    : text.replace(',', '.')
}

/**
 * The number that a text is, in whichever country it was written, or that it begins with; null where there
 * is none. A comma that parts no thousands stands before decimals.
 */
export function readNumber(text: string) {
  const number = Number.parseFloat(toPlainNumber(toPlainMinus(text)))
  return Number.isFinite(number) ? number : null
}
