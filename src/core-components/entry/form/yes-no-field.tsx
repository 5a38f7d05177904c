import { FormField, type FormFieldProps } from '~/core-components/entry/fields'
import { I18nComponent } from '~/core-utilities/i18n'
import type { FormInputProps } from './fields-form'

const WordedField = I18nComponent(
  (props: FormFieldProps & Record<'trueValue' | 'falseValue', string>) => <FormField {...props} />,
  [
    { prop: 'trueValue', code: 'default.yes.label' },
    { prop: 'falseValue', code: 'default.no.label' },
  ],
)

/** A box to tick. Where that is settled, it says so in words. */
export const YesNoField = (props: FormInputProps<boolean> & { className?: string }) => (
  <WordedField {...props} type="checkbox" />
)
