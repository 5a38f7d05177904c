export {
  AbstractFormComponent as AbstractForm,
  AbstractFormComponent,
  type AbstractFormProps,
} from './abstract-form'
export { buildFormHOC } from './build-form'
export type { FormInputProps } from './fields-form'
export { Form } from './form'
export { buildCreateDialog, buildEditDialog } from './form-dialogs'
export { FormEventsHOC } from './form-events'
export { buildFormPropsStream, INIT } from './form-props-stream'
export type { FormHOCField, FormHOCOptions, FormProps, FormViewProps } from './form-types'
