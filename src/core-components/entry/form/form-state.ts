import type { ChangeEvent } from '~/core-components/entry/fields'
import { getId } from '~/core-utilities/links'
import { type Conflict, isOwn, whole } from '~/domain/merge-edit'
import type { MessageKey } from '~/i18n/en'
import type { FormHOCField, FormState } from './form-types'

type Values = Record<string, unknown>
export type AnyField = FormHOCField<Values, unknown>

interface FieldState {
  modelValue: unknown
  /** What the model held when the user began to change it. */
  baseValue: unknown
  value: unknown
  isValid: boolean
  /** What was saved before. The server may have taken it, and only its reply was lost. */
  sent: readonly unknown[]
}

export type FieldStates = Record<string, FieldState>

const UNTOUCHED: FieldState = {
  modelValue: null,
  baseValue: null,
  value: null,
  isValid: true,
  sent: [],
}

const isChanging = ({ value, modelValue }: FieldState) => value !== modelValue

/** Whether a field holds a text that it could make no value of. */
export const hasUnread = (states: FieldStates) =>
  Object.values(states).some(({ value, isValid }) => !isValid && Number.isNaN(value))

export const byName = <Result>(
  fields: readonly AnyField[],
  describe: (field: AnyField) => Result,
): Record<string, Result> =>
  Object.fromEntries(fields.map((field) => [field.property, describe(field)]))

const readValue = ({ property, getValue }: AnyField, model: unknown) =>
  (getValue ? getValue(model, property) : (model as Values | null | undefined)?.[property]) ?? null

const groupOf = ({ property, partOf }: AnyField) => partOf ?? property

/**
 * Takes the values of a model. What the user has changed in the meantime stays as it was typed, with
 * all that makes one value with it.
 */
export function readModel(
  fields: readonly AnyField[],
  model: unknown,
  held: FieldStates = {},
): FieldStates {
  const stateOf = ({ property }: AnyField) => held[property] ?? UNTOUCHED
  const changing = fields.filter((field) => isChanging(stateOf(field))).map(groupOf)
  return byName(fields, (field) => {
    const state = stateOf(field)
    const modelValue = readValue(field, model)
    if (!changing.includes(groupOf(field)))
      return { ...state, modelValue, baseValue: modelValue, value: modelValue }
    const isSent = isOwn({ theirs: modelValue, sent: state.sent }, isSameValue)
    return { ...state, modelValue, ...(isSent && { baseValue: modelValue }) }
  })
}

/** Notes what is being saved: it may come back as the model's. */
export const markSent = (states: FieldStates): FieldStates =>
  Object.fromEntries(
    Object.entries(states).map(([property, state]) => [
      property,
      isChanging(state) ? { ...state, sent: [...state.sent, state.value] } : state,
    ]),
  )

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

/** Records are the same whatever else has changed in them, and no text is as good as an empty one. */
const isSameValue = (one: unknown, other: unknown) =>
  (getId(one) ?? one ?? '') === (getId(other) ?? other ?? '')

const isSame = (some: readonly unknown[], others: readonly unknown[]) =>
  some.every((value, at) => isSameValue(value, others[at]))

/** What somebody else has changed while the user did, with the fields that make up each value. */
export const findConflicts = (fields: readonly AnyField[], states: FieldStates) =>
  [...new Set(fields.map(groupOf))].flatMap((name) => {
    const group = fields.filter((field) => groupOf(field) === name)
    const read = (version: 'baseValue' | 'value' | 'modelValue') =>
      group.map(({ property }) => states[property]?.[version])
    const edit = { base: read('baseValue'), mine: read('value'), theirs: read('modelValue') }
    const { conflict } = whole(isSame)(edit)
    const label = (group[0]?.partOf ?? group[0]?.label) as MessageKey
    return conflict
      ? [{ ...conflict, label, properties: group.map(({ property }) => property) }]
      : []
  })

/** Ends a conflict: what the user has entered changes what the others made of it, or gives way. */
export const settleFields = (
  states: FieldStates,
  { properties, theirs }: ReturnType<typeof findConflicts>[number],
  side: keyof Conflict<unknown>,
): FieldStates =>
  Object.fromEntries(
    Object.entries(states).map(([property, state]) => {
      const at = properties.indexOf(property)
      if (at < 0) return [property, state]
      // By now the model may hold what the user has not seen.
      const settled =
        side === 'mine'
          ? { baseValue: theirs[at] }
          : { baseValue: state.modelValue, value: state.modelValue }
      return [property, { ...state, ...settled }]
    }),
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
