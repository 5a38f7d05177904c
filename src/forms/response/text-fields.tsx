/*
 * Gives the inputs for short texts, long texts and numbers. The text inputs show the answer as it
 * stands, while NumberInput also keeps what is being typed until the input is left; a short text
 * with isNumber set uses it, and so does the duration field. They report every usable change at
 * once and leave saving to the form.
 */
import { type ChangeEvent, useState } from 'react'
import { INPUT_TYPES } from '~/core-components/entry/fields'
import { FieldInput } from '~/core-components/entry/fields/field-input'
import { readNumber } from '~/core-utilities/read-number'
import type { FieldEditProps } from './field-props'

const PLACEHOLDER = 'Input here'

/**
 * Anything but a string, such as an answer never given, shows as an empty input.
 */
const asText = (value: unknown) => (typeof value === 'string' ? value : '')
const ignore = () => {}

interface NumberInputProps {
  uid: string
  value: unknown
  isSaving?: boolean
  /** Null for an emptied input. */
  onChange(value: number | null): void
}

/**
 * Made once, so every render passes the same object.
 */
const DECIMAL = { isDecimal: true }

/** What is being typed stays as it is until the member goes on. */
export function NumberInput({ uid, value, isSaving, onChange }: NumberInputProps) {
  // While undefined, the number itself is shown. Without this text, "53,4" would be rewritten from
  // 53.4 under the member's hands.
  const [typedText, setTypedText] = useState<string>()
  const change = (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => {
    const { value: text } = event.target
    const number = readNumber(text)
    // Kept also when no number comes of it: the input then shows the text while the answer stays
    // at its last number, which is shown again on blur.
    setTypedText(text)
    // A lone minus sign says nothing yet.
    if (number !== null || !text) onChange(number)
  }
  return (
    <FieldInput
      uid={uid}
      type={INPUT_TYPES.number}
      constraints={DECIMAL}
      placeholder={PLACEHOLDER}
      value={typeof value === 'number' ? value : undefined}
      typedText={typedText}
      errorValue={null}
      isSaving={isSaving}
      onChange={change}
      onBlur={() => setTypedText(undefined)}
    />
  )
}

export const TextShortFieldEdit = ({
  field,
  value,
  labelId,
  isSaving,
  onChange,
}: FieldEditProps) =>
  field.options.isNumber ? (
    <NumberInput
      uid={labelId}
      value={value}
      isSaving={isSaving}
      onChange={(number) => onChange(field.id, number)}
    />
  ) : (
    <FieldInput
      uid={labelId}
      placeholder={PLACEHOLDER}
      value={asText(value)}
      errorValue={null}
      isSaving={isSaving}
      onChange={({ target }) => onChange(field.id, target.value)}
      onBlur={ignore}
    />
  )

/**
 * A maxLength of 0 counts as no limit, because it is turned into undefined.
 */
export const TextLongFieldEdit = ({
  field,
  value,
  labelId,
  isSaving,
  onChange,
}: FieldEditProps) => (
  <FieldInput
    uid={labelId}
    type={INPUT_TYPES.text_long}
    placeholder={PLACEHOLDER}
    value={asText(value)}
    constraints={{ max: field.options.maxLength || undefined }}
    errorValue={null}
    isSaving={isSaving}
    onChange={({ target }) => onChange(field.id, target.value)}
    onBlur={ignore}
  />
)
