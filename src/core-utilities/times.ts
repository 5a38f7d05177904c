// Times that may be missing, as of what is still going on.

const isNumber = (value: unknown): value is number => typeof value === 'number'

export const compareNumber = (a: number, b: number) => (a < b ? -1 : a > b ? 1 : 0)

/** A moment sorts before a missing one. */
export function compareTime(a: unknown, b: unknown) {
  if (isNumber(a) && isNumber(b)) return compareNumber(a, b)
  if (isNumber(a)) return -1
  return isNumber(b) ? 1 : 0
}

/** The larger number; the only one, where the other is missing. */
export function max(a: unknown, b: unknown) {
  if (isNumber(a) && isNumber(b)) return Math.max(a, b)
  return [a, b].find(isNumber)
}
