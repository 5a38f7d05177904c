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

const DARK_LETTERS = [10, 11]

const isNumber = (index: unknown): index is number => typeof index === 'number'

/** The colours behind and of the initials, by the colour index that a record carries. */
export const AvatarColors = {
  length: COLORS.length,
  isColor: (index: unknown): index is number => isNumber(index) && index < COLORS.length,
  getColor: (index: unknown) => (isNumber(index) ? COLORS[index] : '#eee'),
  getFontColor(index: unknown) {
    if (!isNumber(index)) return '#222'
    return DARK_LETTERS.includes(index) ? '#565339' : '#fff'
  },
  getColorClass: (index: unknown) => `assignedTo-color-${index}`,
  getRand: () => Math.floor(Math.random() * COLORS.length),
}
