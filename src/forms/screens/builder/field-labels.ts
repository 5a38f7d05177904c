import type { FieldType, ForOffered, OfferedType } from '~/forms/fields/field-type'

/** The types that a question can be given, as the builder calls them, in the order of its list. */
const LABELS: Record<OfferedType, string> = {
  text_short: 'Text',
  text_long: 'Paragraph',
  date: 'Date',
  duration: 'Duration',
  scale: 'Range',
  list: 'List',
}

export const OFFERED_TYPES = Object.entries(LABELS).map(([type, label]) => ({
  type: type as OfferedType,
  label,
}))

export const labelOf = (type: FieldType) => (LABELS as ForOffered<string>)[type] ?? ''
