import { FormField, type FormFieldProps } from '~/core-components/entry/fields'
import type { FormInputProps } from '~/core-components/entry/form/fields-form'
import { I18nComponent } from '~/core-utilities/i18n'

const WordedField = I18nComponent(
  (props: FormFieldProps & Record<'trueValue' | 'falseValue', string>) => <FormField {...props} />,
  [
    { prop: 'trueValue', code: 'default.yes.label' },
    { prop: 'falseValue', code: 'default.no.label' },
  ],
)

/** Whether only its members see a task. Where that is settled, it says so in words. */
export const PrivateField = (props: FormInputProps<boolean>) => (
  <WordedField
    {...props}
    type="checkbox"
    className={props.disabled ? 'TaskForm__field__makePrivate_disabled' : undefined}
  />
)
