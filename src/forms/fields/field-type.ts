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

/** Older forms also ask for places, files and links to records: their answers stay, and no new ones come. */
export type OfferedType = Exclude<FieldType, 'location' | 'file' | 'reference_link'>

/** An entry for each type that can be answered. */
export type ForOffered<Entry> = Record<OfferedType, Entry> & { [Type in FieldType]?: Entry }

export const FIELD_TYPES = Object.values(FieldType)
