/*
 * Edits a scale answer with a slider that has one handle, or two where the field asks for a range.
 * Each slide is reported as a whole new value, which comes back through the props to place the
 * handles and fill the text below.
 */
import { useMemo } from 'react'
import { Slider } from '~/core-components/entry/slider'
import type { ScaleResult } from '~/forms/fields/answer'
import { asResult } from './answer-values'
import { getScaleValue } from './describe-answer'
import type { FieldEditProps } from './field-props'

export const ScaleFieldEdit = ({ field, value, isSaving, onChange }: FieldEditProps) => {
  const { startNumber, endNumber, step, range } = field.options
  // The handles are placed anew only for another answer.
  const values = useMemo(() => {
    // The defaults stand in only for undefined: on a scale from 100, no answer puts the handle at
    // 100, while a stored 0 stays 0.
    const { value: low = startNumber ?? 0, high = endNumber ?? 100 } = asResult<ScaleResult>(value)
    return range ? [low, high] : [low]
  }, [value, range, startNumber, endNumber])
  // high is undefined with a single handle, so it is left out there.
  const report = ([low, high]: number[]) =>
    onChange(field.id, range ? { value: low, high } : { value: low })
  return (
    <>
      <div className="FormFieldResponse__scale">
        <span>{startNumber}</span>
        <Slider
          label={field.title}
          start={startNumber}
          end={endNumber}
          step={step}
          values={values}
          disabled={isSaving}
          onSlide={report}
        />
        <span>{endNumber}</span>
      </div>
      <output className="FormFieldResponse__scaleValue">{getScaleValue(value)}</output>
    </>
  )
}
