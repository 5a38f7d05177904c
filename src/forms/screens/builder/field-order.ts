import type { FormField } from '~/forms/fields/form-field'

/** Deleted questions stay among the others, and have no card. */
export const shownFields = (fields: readonly FormField[]) => fields.filter(({ legacy }) => !legacy)

/**
 * Moves a field to where its card was dropped, which is told by the places of the cards. Moved up, it
 * stands before the card of that place; moved down, behind it.
 */
export function moveField(fields: FormField[], from: number, to: number) {
  const shown = shownFields(fields)
  const field = shown[from]
  if (!field) return
  const aim = shown[to]
  const [start, end] = [fields.indexOf(field), aim ? fields.indexOf(aim) : fields.length]
  if (start === end) return
  fields.splice(start, 1)
  fields.splice(end, 0, field)
}
