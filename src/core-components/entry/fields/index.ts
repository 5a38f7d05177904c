export {
  type ChangeEvent,
  type Constraints,
  type FieldError,
  type FieldValue,
  INPUT_TYPES,
  type InputType,
  ValidationMode,
} from './field-types'
export { FormField, type FormFieldProps } from './form-field'
export { BaseFormFieldView, FormFieldView } from './form-field-view'
export {
  applyNumericConstraint,
  parseCheckboxEvent,
  parseFloatEvent,
  parseNumberEvent,
} from './parsers'
