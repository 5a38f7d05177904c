/*
 * Mounts a few editable fields and a native date picker on a bare page, each beside an output with
 * what its owner holds. What a field passes to onChange goes into state, comes back as its value
 * and is printed, so the text in the input can be compared with the value that is kept.
 */
import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { DatePicker } from '~/core-components/entry/dates'
import { type Constraints, type FieldValue, FormField, INPUT_TYPES, type InputType } from '.'

/** One field in a real browser; `value` says what its owner has. */
function Field({
  label,
  type,
  constraints,
}: {
  label: string
  type: InputType
  constraints: Constraints
}) {
  const [value, setValue] = useState<FieldValue>(type === INPUT_TYPES.number ? 7 : '')
  return (
    <section>
      <FormField
        label={label}
        type={type}
        isEditing
        constraints={constraints}
        value={value}
        onChange={({ target }) => setValue(target.value)}
      />
      <output aria-label={`${label} value`}>{JSON.stringify(value)}</output>
    </section>
  )
}

/**
 * The output has the local day without a time, and stays empty while the date is null.
 */
function DateField() {
  const [date, setDate] = useState<Date | null>(null)
  return (
    <section>
      <DatePicker useNative value={date} onChange={setDate} />
      <output aria-label="Date value">{date?.toDateString()}</output>
    </section>
  )
}

// Creates its own main element, so the page needs no markup for it.
createRoot(document.body.appendChild(document.createElement('main'))).render(
  <>
    <Field label="Count" type="number" constraints={{ min: 3, max: 100 }} />
    <Field label="Offset" type="number" constraints={{ min: -5 }} />
    <Field
      label="Latitude"
      type="number"
      constraints={{ nullable: true, isDecimal: true, max: 90 }}
    />
    <Field label="Name" type="text" constraints={{ max: 6 }} />
    <DateField />
  </>,
)
