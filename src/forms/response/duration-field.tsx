/*
 * Edits a duration answer as a number input beside a dropdown of units. Each change is laid over
 * the result that getDuration reads from the props, so the form gets a whole new value under the
 * field's id. The component itself keeps no copy of the answer: both parts show what the next
 * props bring.
 */
import { Dropdown } from '~/core-components/choosing/dropdowns'
import { I18nComponent } from '~/core-utilities/i18n'
import type { DurationResult } from '~/forms/fields/answer'
import {
  ANSWER_UNITS,
  DURATION_UNITS,
  type DurationUnit,
  unitLabel,
} from '~/forms/fields/duration-units'
import { getDuration } from './describe-answer'
import type { FieldEditProps } from './field-props'
import { NumberInput } from './text-fields'

type UnitLabels = Record<DurationUnit, string>

const UnitSelect = I18nComponent(
  ({
    unit,
    labelId,
    disabled,
    onSelect,
    ...labels
  }: {
    unit: DurationUnit
    labelId: string
    disabled?: boolean
    onSelect(unit: DurationUnit): void
  } & UnitLabels) => {
    // What is left of the props is one text per unit, so a unit is also the key to its own label.
    const toOption = (value: DurationUnit) => ({ value, label: labels[value] })
    return (
      <Dropdown
        options={ANSWER_UNITS.map(toOption)}
        value={toOption(unit)}
        disabled={disabled}
        aria-labelledby={`${labelId}-label`}
        onChange={({ value }) => value && onSelect(value)}
      />
    )
  },
  DURATION_UNITS.map((unit) => ({ prop: unit, code: unitLabel(unit) })),
)

export const DurationFieldEdit = (props: FieldEditProps) => {
  const { field, labelId, isSaving, onChange } = props
  const result = getDuration(props)
  // The changed part comes last and wins: { value: 5 } over { value: 2, unit } gives 5 and keeps
  // the unit.
  const change = (part: Partial<DurationResult>) => onChange(field.id, { ...result, ...part })
  return (
    <div className="FormFieldResponse__parts">
      <NumberInput
        uid={labelId}
        value={result.value ?? 0}
        isSaving={isSaving}
        onChange={(value) => change({ value })}
      />
      <UnitSelect
        unit={result.unit}
        labelId={labelId}
        disabled={isSaving}
        onSelect={(unit) => change({ unit, value: result.value ?? null })}
      />
    </div>
  )
}
