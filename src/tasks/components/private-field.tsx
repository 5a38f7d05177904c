import type { FormInputProps } from '~/core-components/entry/form/fields-form'
import { YesNoField } from '~/core-components/entry/form/yes-no-field'

/** Whether only its members see a task. */
export const PrivateField = (props: FormInputProps<boolean>) => (
  <YesNoField
    {...props}
    className={props.disabled ? 'TaskForm__field__makePrivate_disabled' : undefined}
  />
)
