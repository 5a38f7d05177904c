export {
  ERROR_400,
  ERROR_500,
  getDeleteErrorMessage,
  getErrorStatus,
  getNamedMessage,
} from './error-messages'
export { I18nComponent } from './i18n-component'
export { I18nMessage } from './i18n-message'
export { getMessagesFromProps } from './messages'
