import type { FormField } from '~/forms/fields/form-field'

export interface FieldViewProps {
  field: FormField
  /** As `getResponseValue` gives it. */
  value: unknown
}

export interface FieldEditProps extends FieldViewProps {
  /** Of the element that names the field. */
  labelId: string
  isSaving?: boolean
  /** Is given the field's id and its whole new value. */
  onChange(fieldId: string, value: unknown): void
}
