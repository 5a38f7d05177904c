/*
 * Lays out a form field around a `DropdownList`: a title, then either the control with its error
 * or, outside editing, the chosen label as plain text. The exported wrapper first turns
 * `nullLabel` and `error` into words, and the base view draws only strings. One id ties title,
 * control and error box together.
 */
import { clsx } from 'clsx'
import { type ReactNode, useId } from 'react'
import type { FieldError } from '~/core-components/entry/fields'
import { ErrorBox } from '~/core-components/entry/fields/error-box'
import { I18nComponent } from '~/core-utilities/i18n'
import '~/core-components/entry/fields/form-field.css'
import { DropdownList, type DropdownListProps } from './dropdown-list'
import { getDisplayValue } from './option'

export interface DropdownListFieldLook {
  className?: string
  label: string
  uid?: string
  /** Shown while nothing is selected. */
  nullLabel?: FieldError
  isEditing?: boolean
  /**
   * Switches the control off as `disabled` does, and marks it with a class of its own.
   */
  isSaving?: boolean
  isRequired?: boolean
}

interface DropdownListFieldFace
  extends DropdownListProps,
    Omit<DropdownListFieldLook, 'nullLabel'> {
  nullLabel: string | null
  errorValue: string | null
  isRefused?: boolean
}

export function BaseDropdownListFieldView({
  className = '',
  label,
  uid,
  nullLabel,
  errorValue,
  isRefused,
  isEditing,
  isSaving,
  isRequired,
  disabled,
  value,
  ...control
}: DropdownListFieldFace) {
  // Called even when `uid` is given, since a hook may not be called conditionally. From `id` come
  // `-label` and `-error`, which the control's ARIA attributes point to.
  const ownId = useId()
  const id = uid ?? ownId
  return (
    <div className={clsx('FormField', className)}>
      <label
        htmlFor={id}
        className={clsx('FormField__title', isEditing && isRequired && 'FormField__title_required')}
      >
        <span id={`${id}-label`}>{label}</span>
      </label>
      {isEditing ? (
        <DropdownList
          {...control}
          id={id}
          aria-labelledby={`${id}-label`}
          aria-describedby={`${id}-error`}
          aria-invalid={Boolean(errorValue)}
          aria-required={isRequired}
          className={clsx(
            'DropdownListField__input',
            errorValue ? 'DropdownListField__input_error' : 'DropdownListField__input_valid',
            isSaving && 'FormField__input_saving',
          )}
          disabled={disabled || isSaving}
          placeholder={nullLabel}
          value={value}
        />
      ) : (
        <div className="FormField__value">
          {value?.value ? String(getDisplayValue(value.label)) : nullLabel}
        </div>
      )}
      {isEditing && <ErrorBox id={`${id}-error`} text={errorValue} isRefused={isRefused} />}
    </div>
  )
}

/**
 * `error` goes in here and reaches the base view as `errorValue`.
 */
type OuterProps<Value> = DropdownListFieldLook &
  Omit<DropdownListProps<Value>, 'placeholder'> & { error: FieldError; isRefused?: boolean }

/**
 * The cast gives back the type parameter, so that the type of `value` and that of `onChange` stay
 * tied for the caller.
 */
export const DropdownListFieldView = I18nComponent(BaseDropdownListFieldView, [
  { prop: 'nullLabel', dynamic: ({ nullLabel }: { nullLabel?: FieldError }) => nullLabel },
  { prop: 'errorValue', dynamic: ({ error }: { error: FieldError }) => error },
]) as <Value>(props: OuterProps<Value>) => ReactNode
