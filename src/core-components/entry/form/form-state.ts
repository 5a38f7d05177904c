import type { ChangeEvent } from '~/core-components/entry/fields'
import type { FormHOCField, FormState } from './form-types'

type Values = Record<string, unknown>
export type AnyField = FormHOCField<Values, unknown>

interface FieldState {
  modelValue: unknown
  value: unknown
  isValid: boolean
}

export type FieldStates = Record<string, FieldState>

const UNTOUCHED: FieldState = { modelValue: null, value: null, isValid: true }

const isChanging = ({ value, modelValue }: FieldState) => value !== modelValue

export const byName = <Result>(
  fields: readonly AnyField[],
  describe: (field: AnyField) => Result,
): Record<string, Result> =>
  Object.fromEntries(fields.map((field) => [field.property, describe(field)]))

const readValue = ({ property, getValue }: AnyField, model: unknown) =>
  (getValue ? getValue(model, property) : (model as Values | null | undefined)?.[property]) ?? null

/** Takes the values of a model. What the user has changed in the meantime stays as it was typed. */
export const readModel = (
  fields: readonly AnyField[],
  model: unknown,
  held: FieldStates = {},
): FieldStates =>
  byName(fields, (field) => {
    const state = held[field.property] ?? UNTOUCHED
    const modelValue = readValue(field, model)
    return { ...state, modelValue, value: isChanging(state) ? state.value : modelValue }
  })

export const enterValue = (
  states: FieldStates,
  property: string,
  { value, isValid }: ChangeEvent<unknown>['target'],
): FieldStates => ({
  ...states,
  [property]: { ...(states[property] ?? UNTOUCHED), value, isValid },
})

/** The changed fields as they were typed, which may differ from what is saved of them. */
export const getDraft = (states: FieldStates) =>
  Object.fromEntries(
    Object.entries(states)
      .filter(([, state]) => isChanging(state))
      .map(([property, { value }]) => [property, value]),
  )

export const enterDraft = (states: FieldStates, draft: object = {}) =>
  Object.entries(draft).reduce(
    (entered, [property, value]) => enterValue(entered, property, { value, isValid: true }),
    states,
  )

export function describeForm(fields: readonly AnyField[], states: FieldStates): FormState<Values> {
  const stateOf = ({ property }: AnyField) => states[property] ?? UNTOUCHED
  return {
    internalModel: byName(fields, (field) => stateOf(field).value),
    isChanging: byName(fields, (field) => isChanging(stateOf(field))),
    hasError: byName(fields, (field) => Boolean(field.useError) && !stateOf(field).isValid),
    isDirty: Object.values(states).some(isChanging),
  }
}

/** Only what differs from the model. */
export function collectChanges(
  fields: readonly AnyField[],
  { isChanging, internalModel }: FormState<Values>,
  model: unknown,
) {
  const changes: Values = {}
  for (const { property, setValue } of fields) {
    if (!isChanging[property]) continue
    const value = internalModel[property]
    if (setValue) setValue(changes, property, value, model)
    else changes[property] = value
  }
  return changes
}
