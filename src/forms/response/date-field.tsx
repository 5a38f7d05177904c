/*
 * Edits a date answer with a button that shows the moment and opens a picker. The answer itself
 * belongs to the parent: choosing or clearing reports it through `onChange`, and only whether the
 * picker is open is kept here.
 */
import { useState } from 'react'
import { DateTimePicker } from '~/core-components/entry/dates'
import type { DateResult } from '~/forms/fields/answer'
import { asResult } from './answer-values'
import { describeMoment, getMoment } from './describe-answer'
import type { FieldEditProps } from './field-props'

export function DateFieldEdit(props: FieldEditProps) {
  const { field, value, labelId, isSaving, onChange } = props
  const [isOpen, setIsOpen] = useState(false)
  const moment = getMoment(props)
  const { includeDate = true, includeTime = false } = field.options
  // Null clears the moment. Other members of the result are kept, and a value that is no record
  // counts as empty. Cancelling goes past this function, so it closes the picker without reporting
  // a change.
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
        {describeMoment(moment, { includeDate, includeTime })}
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
