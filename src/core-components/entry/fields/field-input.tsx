import { clsx } from 'clsx'
import type {
  ChangeEventHandler,
  ClipboardEvent,
  ClipboardEventHandler,
  ComponentProps,
} from 'react'
import { toPlainMinus } from '~/core-utilities/read-number'
import { ErrorBox } from './error-box'
import { type Constraints, type FieldValue, INPUT_TYPES, type InputType } from './field-types'
import { getNumberPad } from './number-pad'

export interface FieldInputProps {
  uid: string
  type?: InputType
  placeholder?: string
  /** Both tell a browser or a password manager what it may fill in. */
  name?: string
  autoComplete?: string
  value?: FieldValue
  /** Stands in place of a number while it is being typed. */
  typedText?: string
  errorValue: string | null
  /** What is wrong has kept the form from being saved. */
  isRefused?: boolean
  constraints?: Constraints
  disabled?: boolean
  /** Shows the owner's value in an input that cannot be used. */
  disabledInput?: boolean
  isSaving?: boolean
  isRequired?: boolean
  isCustomCheckmark?: boolean
  isErrorAfterLabel?: boolean
  onChange: ChangeEventHandler<HTMLInputElement | HTMLTextAreaElement>
  onBlur(): void
  onPaste?: ClipboardEventHandler
}

/** A number input would drop the minus sign of a text, and take "−5" for 5. */
function pasteNumber(event: ClipboardEvent) {
  const text = event.clipboardData.getData('text')
  const plain = toPlainMinus(text)
  if (plain === text) return
  event.preventDefault()
  // Nothing else writes into a number input at the place of its cursor.
  document.execCommand('insertText', false, plain)
}

function getInputKind(type: InputType, constraints: Constraints): ComponentProps<'input'> {
  const { min, max, isDecimal } = constraints
  if (type !== INPUT_TYPES.number) return { type, maxLength: max }
  const inputMode = getNumberPad(constraints)
  // A number input drops the comma on its own: "1,5" would arrive as 15.
  if (isDecimal) return { type: 'text', inputMode }
  // Whoever scrolls over a number with a mouse does not mean to change it.
  const onWheel = ({ currentTarget }: { currentTarget: HTMLElement }) => currentTarget.blur()
  return { type, inputMode, min, max, onWheel, onPaste: pasteNumber }
}

const getTypedValue = (type: InputType, value: FieldValue) => {
  if (type === INPUT_TYPES.number)
    // As a text, it also takes the place of "03", which is the same number.
    return typeof value === 'number' && !Number.isNaN(value) ? String(value) : ''
  return typeof value === 'boolean' ? '' : (value ?? '')
}

export function FieldInput(props: FieldInputProps) {
  const { uid, type = INPUT_TYPES.text, value, errorValue, constraints = {}, isSaving } = props
  const { max } = constraints
  const isLong = type === INPUT_TYPES.text_long
  const hasCounter = isLong && typeof max === 'number'
  const disabled = Boolean(props.disabled || props.disabledInput || isSaving)
  const input = {
    id: uid,
    name: props.name,
    autoComplete: props.autoComplete,
    disabled,
    onChange: props.onChange,
    onBlur: props.onBlur,
    onPaste: props.onPaste,
    'aria-labelledby': `${uid}-label`,
    'aria-describedby': clsx(hasCounter && `${uid}-count`, errorValue && `${uid}-error`),
    'aria-invalid': Boolean(errorValue),
    'aria-required': props.isRequired,
  }

  if (type === INPUT_TYPES.checkbox)
    return (
      <input
        {...input}
        type="checkbox"
        className={clsx(
          'FormField__input FormField__checkbox',
          props.isCustomCheckmark && 'FormField__checkbox_hidden',
        )}
        checked={value === true}
      />
    )

  const text = {
    ...input,
    placeholder: props.placeholder,
    autoComplete: props.autoComplete,
    value: (disabled ? undefined : props.typedText) ?? getTypedValue(type, value),
    className: clsx(
      'FormField__input FormField__text',
      errorValue ? 'FormField__text_error' : 'FormField__text_valid',
      isSaving && 'FormField__input_saving',
    ),
  }
  const error = <ErrorBox id={`${uid}-error`} text={errorValue} isRefused={props.isRefused} />
  if (!isLong)
    return (
      <>
        <input {...text} {...getInputKind(type, constraints)} />
        {!props.isErrorAfterLabel && error}
      </>
    )
  return (
    <>
      <textarea {...text} maxLength={max} />
      {hasCounter ? (
        <div className="FormField__input_countWrapper">
          <span
            id={`${uid}-count`}
            className={clsx('FormField__input_count', errorValue && 'FormField__input_count_error')}
          >
            {`${typeof value === 'string' ? value.length : 0} / ${max}`}
          </span>
          {error}
        </div>
      ) : (
        error
      )}
    </>
  )
}
