import { getError } from './field-rules'
import type { Constraints, FieldError, FieldValue, InputType } from './field-types'

/** What a field holds of its own while it is edited. */
interface FieldState {
  value: FieldValue
  error?: FieldError
  /** The text of a number as it is being typed: "1," on the way to "1,5", or 1 where 3 is the least. */
  typedText?: string
  /** The user has entered something since the last value came from outside. */
  isBegun?: boolean
  isCheckDue?: boolean
}

interface FollowedProps {
  type?: InputType
  value?: FieldValue
  constraints?: Constraints
  isEditing?: boolean
  disabled?: boolean
  isSaving?: boolean
  validateImmediately?: boolean
}

export const startState = (props: FollowedProps): FieldState => ({
  value: props.value,
  error: props.validateImmediately ? getError(props, props.value) : null,
})

/** The number itself takes the place of its text. One that could not be read stays to be mended. */
export const withoutTyped = (state: FieldState): FieldState =>
  state.typedText === undefined || Number.isNaN(state.value)
    ? state
    : { ...state, typedText: undefined }

/** How new properties change what the field holds. What the user typed outlives a new value. */
export function followProps(
  state: FieldState,
  previous: FollowedProps,
  props: FollowedProps,
): FieldState {
  const { value, isEditing, constraints, validateImmediately } = props
  if (Boolean(isEditing) !== Boolean(previous.isEditing))
    return { value: isEditing ? value : undefined }
  if (!isEditing) return state
  if (!Object.is(value, previous.value) && Object.is(state.value, previous.value))
    return { value, error: getError(props, value) }
  if (constraints !== previous.constraints && (validateImmediately || state.error))
    return { ...state, isCheckDue: true }
  // An input that is switched off loses the focus without a word.
  const isOff = props.disabled || props.isSaving
  return isOff ? withoutTyped(state) : state
}
