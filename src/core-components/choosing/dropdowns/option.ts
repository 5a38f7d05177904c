/** One thing to choose. Without a value of its own the label is the value. */
export interface Option<Value = unknown> {
  value?: Value | null
  label?: unknown
  className?: string
}

const isPlain = (value: unknown): value is string | number | boolean =>
  ['string', 'number', 'boolean'].includes(typeof value)

/** The words of an option, or of anything that may be one. */
export function getDisplayValue(model: unknown): string | number | boolean {
  const { label, value } = (model ?? {}) as Option
  return [label, value, model].find(isPlain) ?? ''
}

/** What a row reports when it is chosen. */
export const getChoice = <Value>(model: Option<Value>): Option<Value> => ({
  value: model.value === undefined ? (model.label as Value) : model.value,
  label: model.label || model.value || model,
})
