export type Side = 'left' | 'right'

/** The width of the row, and of all its buttons at each side. */
export interface SwipeWidths {
  row: number
  left: number
  right: number
}

/** Where the content lies, and how much is seen of the buttons at each side. */
export interface SwipePlace extends SwipeWidths {
  offset: number
}

export const getWidths = (row: number, leftCount: number, rightCount: number): SwipeWidths => ({
  row,
  left: (row / 5) * leftCount,
  right: (row / 5) * rightCount,
})

const clamp = (value: number, highest: number) => Math.min(Math.max(value, 0), highest)

/** Beyond the buttons the content lags behind the finger. */
function stretch(wanted: number, { left, right }: SwipeWidths) {
  if (wanted < -right) return -right - (-right - wanted) ** 0.85
  if (wanted > left) return left + (wanted - left) ** 0.85
  return wanted
}

export const placeAt = (wanted: number, widths: SwipeWidths): SwipePlace => ({
  row: widths.row,
  offset: stretch(wanted, widths),
  left: clamp(wanted, widths.left),
  right: clamp(-wanted, widths.right),
})

const isFar = (distance: number, buttons: number, row: number) =>
  buttons > 0 && (distance > row * 0.33 || distance > buttons / 2)

/** The side whose buttons a pan that ends there has opened. */
export function getOpenedSide(distance: number, { row, left, right }: SwipeWidths): Side | null {
  if (isFar(-distance, right, row)) return 'right'
  return isFar(distance, left, row) ? 'left' : null
}
