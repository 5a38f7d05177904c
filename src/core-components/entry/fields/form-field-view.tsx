/*
 * Lays out one field: its label, then the input while it is edited, or the plain value otherwise.
 * It holds no state; the value, the error and the handlers come from the owner, and the
 * translation wrapper turns `error` into the text that is shown as `errorValue`.
 */
import { clsx } from 'clsx'
import { I18nComponent } from '~/core-utilities/i18n'
import { ErrorBox } from './error-box'
import { FieldInput, type FieldInputProps } from './field-input'
import { type FieldError, INPUT_TYPES } from './field-types'
import './form-field.css'

/**
 * The omitted properties are supplied by the field itself or by the translation, so an owner
 * cannot set them through the look.
 */
export interface FieldLook
  extends Omit<
    FieldInputProps,
    'uid' | 'value' | 'typedText' | 'errorValue' | 'onChange' | 'onBlur'
  > {
  className?: string
  label: string
  isEditing?: boolean
  /** What a checkbox says while it cannot be changed. */
  trueValue?: string
  falseValue?: string
  /** Draws the mark of a checkbox inside its label. */
  customCheckmarkClass?: string
  fieldTitleClass?: string
}

type FieldFace = FieldLook & FieldInputProps

function FieldValueBox({ type, value, trueValue, falseValue }: FieldFace) {
  if (type === INPUT_TYPES.checkbox) return value ? trueValue : falseValue
  // A password is not shown outside its input, and NaN would otherwise be drawn as the text "NaN".
  if (type === INPUT_TYPES.password || Number.isNaN(value)) return null
  return type === INPUT_TYPES.text_long ? (
    <div className="FormField__longContent">{value}</div>
  ) : (
    value
  )
}

export function BaseFormFieldView(props: FieldFace) {
  const { uid, type, value, label, errorValue, isEditing, customCheckmarkClass } = props
  const checkmark = customCheckmarkClass ?? 'FormField__checkmark'
  // `disabledInput` keeps the input in view even when the field is not being edited.
  const hasInput = isEditing || props.disabledInput
  const hasWord = type === INPUT_TYPES.checkbox && props.disabled && Boolean(props.trueValue)
  // A long text also draws its error below the input, under the described id. The one after the
  // label then goes without an id, which avoids a duplicate and a second reading aloud.
  const hasErrorBelow = type === INPUT_TYPES.text_long
  return (
    <div className={clsx('FormField', props.className)}>
      <label
        htmlFor={uid}
        className={clsx(
          'FormField__title',
          props.fieldTitleClass,
          isEditing && props.isRequired && 'FormField__title_required',
        )}
      >
        {props.isCustomCheckmark && (
          <span className={clsx(checkmark, value === true && `${checkmark}_checked`)} />
        )}
        <span id={`${uid}-label`}>{label}</span>
        {props.isErrorAfterLabel && (
          <ErrorBox
            id={hasErrorBelow ? undefined : `${uid}-error`}
            text={errorValue}
            isRefused={props.isRefused}
          />
        )}
      </label>
      {hasInput && <FieldInput {...props} />}
      {(!hasInput || hasWord) && (
        <div className="FormField__value">
          <FieldValueBox {...props} />
        </div>
      )}
    </div>
  )
}

export const FormFieldView = I18nComponent(BaseFormFieldView, [
  { prop: 'errorValue', dynamic: ({ error }: { error: FieldError }) => error },
])
