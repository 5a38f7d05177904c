/*
 * Defines the request to change the language and its two outcomes, which carry the same language
 * key.
 */
import { makeActionCreator } from '~/state/action'

interface Language {
  key: string
}

export const changeLanguage = makeActionCreator<Language>('@@language/CHANGE')
export const languageReady = makeActionCreator<Language>('@@language/READY')
export const changeLanguageError = makeActionCreator<Language & { err: unknown }>(
  '@@language/CHANGE_ERROR',
)
