import { useState } from 'react'
import type { ChangeEvent, FieldError } from '~/core-components/entry/fields'
import type { DropdownListProps } from './dropdown-list'
import { type DropdownListFieldLook, DropdownListFieldView } from './dropdown-list-field-view'

type Nothing = null | undefined

interface FieldState<Value> {
  value: Value | Nothing
  error?: FieldError
}

export interface DropdownListFieldProps<Value = unknown>
  extends Omit<DropdownListProps<Value>, 'value' | 'onChange' | 'placeholder'>,
    DropdownListFieldLook {
  value?: Value | null
  getLabel(value: Value): string
  /** Why the owner could not save the value; it wins over what the field itself finds wrong. */
  error?: FieldError
  constraints?: { nullable?: boolean }
  /** The owner's own check. Its answer stands in place of both the choice and the field's rule. */
  onValidate?(change: {
    prev: Value | Nothing
    next: Value | Nothing
  }): FieldState<Value> | null | undefined
  onChange?(event: ChangeEvent<Value | null>): void
}

const NOTHING_CHOSEN = { code: 'default.select.none.message' }

/** A field of a form whose value is chosen from a list of records. */
export function DropdownListField<Value>(props: DropdownListFieldProps<Value>) {
  const { value, getLabel, error, constraints, onValidate, onChange, ...look } = props
  const { isEditing } = look
  const start = { value, isEditing, state: { value } as FieldState<Value> }
  const [period, setPeriod] = useState(start)
  const isOver = period.value !== value || period.isEditing !== isEditing
  if (isOver) setPeriod(start)
  const { state } = isOver ? start : period

  const change = (next: Value | Nothing) => {
    if (!isEditing) return
    const isMissing = !next && constraints && !constraints.nullable
    const changed = onValidate?.({ prev: period.value, next }) ?? {
      value: next,
      error: isMissing ? NOTHING_CHOSEN : null,
    }
    onChange?.({ target: { value: changed.value, isValid: !changed.error } })
    setPeriod({ ...period, state: changed })
  }

  return (
    <DropdownListFieldView<Value>
      {...look}
      value={{ value: state.value, label: state.value ? getLabel(state.value) : undefined }}
      error={isEditing ? error || state.error : null}
      isRefused={Boolean(error)}
      onChange={change}
    />
  )
}
