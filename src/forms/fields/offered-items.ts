import type { FieldOptions } from './form-field'

/** What a list offers. Its author may have left a line empty: there is nothing to choose in that. */
export const getOfferedItems = ({ items }: FieldOptions) =>
  Array.isArray(items) ? items.filter(({ label }) => label) : []
