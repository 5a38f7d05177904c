import type { FieldType } from '~/forms/fields/field-type'

/** The types that a question can be given, as the builder calls them. The others are of old forms. */
export const OFFERED_TYPES: readonly { type: FieldType; label: string }[] = [
  { type: 'text_short', label: 'Text' },
  { type: 'text_long', label: 'Paragraph' },
  { type: 'date', label: 'Date' },
  { type: 'duration', label: 'Duration' },
  { type: 'scale', label: 'Range' },
  { type: 'list', label: 'List' },
]

export const labelOf = (type: FieldType) =>
  OFFERED_TYPES.find((offered) => offered.type === type)?.label ?? ''
