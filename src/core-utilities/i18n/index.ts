export { getDeleteErrorMessage, getErrorStatus } from './error-messages'
export { I18nComponent } from './i18n-component'
export { I18nMessage } from './i18n-message'
export { getMessagesFromProps } from './messages'
