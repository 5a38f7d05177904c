import { useState } from 'react'
import { DateTimePicker } from '~/core-components/entry/dates'
import { formatAs, isMoment } from '~/core-utilities/dates'
import type { DateResult } from '~/forms/fields/answer'
import type { FieldOptions } from '~/forms/fields/form-field'
import { asResult } from './answer-values'
import type { FieldEditProps, FieldViewProps } from './field-props'

const getMoment = (value: unknown) => {
  const { value: moment } = asResult<DateResult>(value)
  return isMoment(moment) ? new Date(moment).getTime() : null
}

const toText = (moment: number | null, { includeDate, includeTime }: FieldOptions) =>
  [
    includeDate && (moment === null ? '--/--/--' : formatAs.answerDay(moment)),
    includeTime && (moment === null ? '--:--' : formatAs.answerTime(moment)),
  ]
    .filter(Boolean)
    .join(' ')

export function DateFieldEdit({ field, value, labelId, isSaving, onChange }: FieldEditProps) {
  const [isOpen, setIsOpen] = useState(false)
  const moment = getMoment(value)
  const { includeDate = true, includeTime = false } = field.options
  const choose = (next: number | null) => {
    setIsOpen(false)
    onChange(field.id, { ...asResult<DateResult>(value), value: next })
  }
  return (
    <>
      <button
        type="button"
        className="ChoiceField ChoiceField_signed FormFieldResponse__date"
        aria-labelledby={`${labelId}-label ${labelId}`}
        id={labelId}
        disabled={isSaving}
        onClick={() => setIsOpen(!isOpen)}
      >
        {toText(moment, { includeDate, includeTime })}
      </button>
      {isOpen && (
        <DateTimePicker
          value={moment}
          includeDate={includeDate}
          includeTime={includeTime}
          onChange={(chosen) => choose(chosen.value)}
          onClear={() => choose(null)}
          onCancel={() => setIsOpen(false)}
        />
      )}
    </>
  )
}

export const DateFieldView = ({ field, value }: FieldViewProps) => (
  <p className="FormFieldResponse__answer">{toText(getMoment(value), field.options)}</p>
)
