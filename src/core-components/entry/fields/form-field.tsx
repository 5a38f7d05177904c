import { type ChangeEvent as InputEvent, useId, useLayoutEffect, useRef, useState } from 'react'
import type { Observable } from 'rxjs'
import { useBegunWork, useFirstStream } from '~/core-components/helpers'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { accept, check, isSameError, limit } from './field-rules'
import { followProps, startState, withoutTyped } from './field-state'
import {
  type ChangeEvent,
  type FieldError,
  type FieldValue,
  INPUT_TYPES,
  type OwnerCheck,
  ValidationMode,
} from './field-types'
import { type FieldLook, FormFieldView } from './form-field-view'
import { getParser } from './parsers'

const atMostTwicePerSecond = throttleEnds<unknown>(500)

export interface FormFieldProps extends FieldLook {
  value?: FieldValue
  validationMode?: ValidationMode
  /** Why the owner could not save the value; it hides the field's own error. */
  error?: FieldError
  /** Checks the value that the field starts with. */
  validateImmediately?: boolean
  onValidate?: OwnerCheck
  onValidationChange?(event: ChangeEvent): void
  /** Each signal has the field check again what it holds. Only the first stream is heard. */
  triggerValidate$?: Observable<unknown>
  onChange?(event: ChangeEvent): void
  /** Told how a number was typed, once the field is left. */
  onLeave?(text: string): void
}

/** One labelled input of a form. While it is edited it keeps its own copy of the value. */
export function FormField(props: FormFieldProps) {
  const {
    value,
    error,
    validationMode = ValidationMode.onChange,
    validateImmediately,
    onValidate,
    onValidationChange,
    triggerValidate$,
    onChange,
    onLeave,
    ...look
  } = props
  const { type, constraints, isEditing, disabledInput } = look
  const uid = useId()
  const [own, setOwn] = useState(() => startState(props))
  const shownValue = isEditing && !disabledInput ? own.value : value
  const checksChanges = validationMode === ValidationMode.onChange

  const reportValidity = (next: FieldError) => {
    if (!isSameError(next, own.error))
      onValidationChange?.({ target: { value: shownValue, isValid: !next } })
  }

  const enter = (next: FieldValue, text?: string) => {
    const accepted = checksChanges
      ? accept(props, next, own.value)
      : { value: limit(props, next, own.value), error: own.error }
    // A required number can be typed anew from nothing; without another one it comes back.
    if (!accepted) return setOwn((current) => ({ ...current, typedText: text }))
    const { value, error } = accepted
    const isRaised = typeof value === 'number' && typeof next === 'number' && value > next
    const typedText = Object.is(value, next) || isRaised ? text : undefined
    reportValidity(error)
    onChange?.({ target: { value, isValid: !error } })
    setOwn((current) => ({ ...current, value, error, typedText, isBegun: true }))
  }

  const change = (event: InputEvent<HTMLInputElement | HTMLTextAreaElement>) => {
    if (type === INPUT_TYPES.checkbox) return enter(!own.value)
    const { value: text, validity } = event.target
    if (type !== INPUT_TYPES.number) return enter(text)
    const number = getParser(constraints)(event)
    const isUnfinished = number === null && (text || validity.badInput)
    // A lone minus sign says nothing yet.
    if (isUnfinished) setOwn((current) => ({ ...current, typedText: text }))
    else enter(number, text)
  }

  const leave = () => {
    if (own.typedText) onLeave?.(own.typedText)
    setOwn((current) => ({ ...withoutTyped(current), isCheckDue: !checksChanges }))
  }

  useBegunWork(Boolean(isEditing && own.isBegun))

  const latestProps = useRef(props)
  useLayoutEffect(() => {
    const followed = followProps(own, latestProps.current, props)
    latestProps.current = props
    if (isEditing && followed.isCheckDue) {
      const error = check(props, followed.value)
      reportValidity(error)
      setOwn({ ...followed, error, isCheckDue: false })
    } else if (followed !== own) setOwn(followed)
  })

  // The check waits for the next drawing, so that it sees what the trigger was about.
  const askForCheck = () => setOwn((current) => ({ ...current, isCheckDue: true }))
  useFirstStream(triggerValidate$, askForCheck, atMostTwicePerSecond)

  return (
    <FormFieldView
      {...look}
      uid={uid}
      value={shownValue}
      typedText={own.typedText}
      error={isEditing ? error || own.error : null}
      isRefused={Boolean(error)}
      onChange={change}
      onBlur={leave}
    />
  )
}
