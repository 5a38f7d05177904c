import { I18nComponent } from './i18n-component'

const Label = ({ label }: { label: string }) => label

/** Shows the text of one message key, with what it takes. */
export const I18nMessage = I18nComponent(Label, [
  {
    prop: 'label',
    dynamic: ({ message, params }: { message: string; params?: object }) => ({
      code: message,
      params,
    }),
  },
])
