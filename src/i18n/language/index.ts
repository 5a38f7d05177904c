export { changeLanguage, changeLanguageError, languageReady } from './actions'
export { onChangeLanguage } from './on-change-language'
export { config } from './translate-redux'
