/** Texts are set with another minus sign than the one that programs read. */
export const toPlainMinus = (text: string) => text.replace(/^\s*[\u2212\u2013]/, '-')

/** "1,500", but not "1,5", "0,125" or "1,5000". */
const THOUSANDS = /^\s*[-+]?[1-9]\d{0,2}(,\d{3})+(?!\d)/

/**
 * The number that a text begins with, as people type it or keep it in files; null where there is none. A
 * comma that parts no thousands stands before decimals.
 */
export function readNumber(text: string) {
  const written = toPlainMinus(text)
  const plain = THOUSANDS.test(written) ? written.replaceAll(',', '') : written.replace(',', '.')
  const number = Number.parseFloat(plain)
  return Number.isFinite(number) ? number : null
}
