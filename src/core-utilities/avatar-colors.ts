/**
 * Gives avatars their colours by index: a plain colour with letters to match, or a gradient. An
 * index that is not a number gets a fallback instead of an error.
 */
const COLORS = [
  '#F44336',
  '#E91E63',
  '#9C27B0',
  '#3F51B5',
  '#2196F3',
  '#03A9F4',
  '#00BCD4',
  '#009688',
  '#4e9e6e',
  '#76b58f',
  '#f5e559',
  '#FFC107',
  '#FF9800',
  '#FF5722',
]

export const WHITE = '#fff'

/**
 * Positions in COLORS, 10 being '#f5e559' and 11 '#FFC107'; they must move along when that list is
 * reordered.
 */
const DARK_LETTERS = [10, 11]

type ColorPair = readonly [first: string, second: string]

const GRADIENTS: readonly ColorPair[] = [
  ['#CD4091', '#69467E'],
  ['#9B00FF', '#0063FF'],
  ['#009CFF', '#0063FF'],
  ['#24DDF5', '#1FA2FF'],
  ['#11998E', '#38EF7D'],
  ['#DCE35B', '#45B649'],
  ['#FFC849', '#FF3D3D'],
  ['#FFE259', '#FFA751'],
]

/** Each pair, and then each the other way round. */
export const AvatarGradientColors: readonly ColorPair[] = [
  ...GRADIENTS,
  ...GRADIENTS.map(([first, second]): ColorPair => [second, first]),
]

const isNumber = (index: unknown): index is number => typeof index === 'number'

/**
 * There are 16 pairs: index 8 is pair 0 turned round, from '#69467E' to '#CD4091'. What is not a
 * number gets pair 0.
 */
export const getGradientColor = (index: unknown) =>
  AvatarGradientColors[isNumber(index) ? index : 0]

/** The colours behind and of the initials, by the colour index that a record carries. */
export const AvatarColors = {
  length: COLORS.length,
  isColor: (index: unknown): index is number => isNumber(index) && index < COLORS.length,
  getColor: (index: unknown) => (isNumber(index) ? COLORS[index] : '#eee'),
  getFontColor(index: unknown) {
    if (!isNumber(index)) return '#222'
    return DARK_LETTERS.includes(index) ? '#565339' : WHITE
  },
  getGradientColor,
  getColorClass: (index: unknown) => `assignedTo-color-${index}`,
  // Gives a whole number from 0 to 13, an index into COLORS.
  getRand: () => Math.floor(Math.random() * COLORS.length),
}
