/*
 * Shows FormField in its two modes, from two lists of props: edited fields with their constraints,
 * errors and disabled or saving states, and fields that only display a value. Each list is mapped
 * straight to components, so a new case takes just one more entry.
 */
import {
  FormField,
  type FormFieldProps,
  INPUT_TYPES,
  ValidationMode,
} from '~/core-components/entry/fields'
import type { Section } from '../section'

/**
 * Joins markup, template braces and a very long word in one value, which has to appear literally
 * and fit the field.
 */
const LONG_NAME =
  'Harbour bridge, northern approach <b>span 4</b> {{7*7}} Donaudampfschifffahrtsgesellschaftskapitän'

/**
 * Labels serve as React keys, so they must be unique within the list. Some values sit at or inside
 * their limits: Maximum files holds 3 with a minimum of 3, and "Harbour bridge" has 14 characters
 * of the 24 allowed.
 */
const edited: FormFieldProps[] = [
  { label: 'Name', isRequired: true, value: 'Harbour bridge', constraints: { max: 24 } },
  { label: 'Name, left blank', validateImmediately: true, constraints: { nullable: false } },
  { label: 'Email', type: INPUT_TYPES.email, placeholder: 'you@example.com' },
  {
    label: 'Password, checked on leaving',
    type: INPUT_TYPES.password,
    validationMode: ValidationMode.onBlur,
    constraints: { min: 8 },
  },
  {
    label: 'Maximum files',
    type: INPUT_TYPES.number,
    value: 3,
    constraints: { min: 3, max: 100 },
  },
  {
    label: 'Latitude',
    type: INPUT_TYPES.number,
    placeholder: '(decimal -90 to +90)',
    isErrorAfterLabel: true,
    error: 'Lat and Long must both be empty or both have a value.',
    constraints: { nullable: true, min: -90, max: 90, isDecimal: true },
  },
  {
    label: 'Description',
    type: INPUT_TYPES.text_long,
    constraints: { nullable: true, max: 500 },
  },
  { label: 'File count is enforced', type: INPUT_TYPES.checkbox, value: true },
  { label: 'Private', type: INPUT_TYPES.checkbox, isCustomCheckmark: true },
  { label: 'Switched off', value: 'Orlin Field Works', disabled: true },
  { label: 'Saving', value: LONG_NAME, isSaving: true },
]

/**
 * Includes 0, which is falsy and yet a real value, and a description with a blank line between its
 * paragraphs.
 */
const shown: FormFieldProps[] = [
  { label: 'Name', value: LONG_NAME },
  { label: 'Maximum files', type: INPUT_TYPES.number, value: 0 },
  {
    label: 'File count is enforced',
    type: INPUT_TYPES.checkbox,
    value: true,
    trueValue: 'Yes',
    falseValue: 'No',
  },
  {
    label: 'Description',
    type: INPUT_TYPES.text_long,
    value: 'Check the bolts.\n\nThen photograph each of them.',
  },
]

export const section: Section = {
  name: 'Form fields',
  group: 'Components',
  // isEditing comes before the spread, so an entry could override it, though none does. The second
  // list omits it and gets the display mode.
  render: () => (
    <>
      <h3 className="Showcase__caption">Edited</h3>
      {edited.map((field) => (
        <FormField key={field.label} isEditing {...field} />
      ))}
      <h3 className="Showcase__caption">Shown</h3>
      {shown.map((field) => (
        <FormField key={field.label} {...field} />
      ))}
    </>
  ),
}
