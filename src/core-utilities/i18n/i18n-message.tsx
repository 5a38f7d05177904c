import { I18nComponent } from './i18n-component'

const Label = ({ label }: { label: string }) => label

/** Shows the text of one message key. */
export const I18nMessage = I18nComponent(Label, [
  { prop: 'label', dynamic: ({ message }: { message: string }) => ({ code: message }) },
])
