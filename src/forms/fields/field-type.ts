/** What a question of a form asks for. */
export const FieldType = {
  text_short: 'text_short',
  text_long: 'text_long',
  date: 'date',
  duration: 'duration',
  scale: 'scale',
  list: 'list',
  location: 'location',
  file: 'file',
  reference_link: 'reference_link',
} as const

export type FieldType = keyof typeof FieldType

export const FIELD_TYPES = Object.values(FieldType)
