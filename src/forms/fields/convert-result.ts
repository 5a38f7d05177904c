import { isRecord } from '~/core-utilities/is-record'
import type { FieldType } from './field-type'
import type { FieldOptions, FormField, ListItem } from './form-field'
import { defaultResult } from './new-answer'

type Convert = (result: object, field: FormField, previous?: FormField) => unknown

const copy: Convert = (result) => structuredClone(result)

/** Texts become the number that they begin with. */
const convertText: Convert = (result, field, previous) => {
  const { value } = result as { value?: unknown }
  const mustBecomeNumber = field.options.isNumber && previous?.options.isNumber !== true
  if (!mustBecomeNumber || (value ?? null) === null) return copy(result, field)
  const number = Number.parseFloat(String(value))
  return Number.isNaN(number) ? defaultResult(field) : { ...structuredClone(result), value: number }
}

const convertScale: Convert = (result, field, previous) => {
  const { endNumber, range = false } = field.options
  // The answer itself tells what it was, where the question of that time is lost.
  const wasRange = previous?.options.range ?? 'high' in result
  if (range === wasRange) return copy(result, field)
  const { high, ...rest } = structuredClone(result) as { high?: number }
  return range ? { ...rest, high: endNumber } : rest
}

/** Only items that are still offered stay, a single one with the label that it was chosen by. */
const convertList: Convert = (result, field, previous) => {
  const { items = [], selectMany = false }: FieldOptions = field.options
  const offered = (item: unknown) =>
    isRecord<ListItem>(item) ? items.find(({ id }) => id === item.id) : undefined
  const wasMany = previous?.options.selectMany ?? Array.isArray(result)
  const chosen: unknown[] = wasMany === Array.isArray(result) ? [result].flat() : []
  const found = chosen.map(offered).filter((item) => item !== undefined)

  if (wasMany && selectMany) return structuredClone(found)
  const kept = chosen.length === 1 && found.length === 1 ? chosen[0] : found[0]
  if (selectMany) return kept ? [structuredClone(kept)] : []
  return structuredClone(kept ?? null)
}

const CONVERSIONS: Record<FieldType, Convert> = {
  text_short: convertText,
  text_long: copy,
  date: copy,
  duration: copy,
  scale: convertScale,
  list: convertList,
  location: copy,
  file: copy,
  reference_link: copy,
}

/**
 * Brings an answer to an older definition of a field into the form that the field asks for now. The
 * previous definition may be lost.
 */
export function convertResult(result: unknown, field: FormField, previous?: FormField) {
  if (!isRecord(result)) return (result ?? null) === null ? defaultResult(field) : result
  // A newer form may ask for what this app doesn't know yet.
  return (CONVERSIONS[field.type] ?? copy)(result, field, previous)
}
