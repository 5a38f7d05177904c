import angular from 'angular'
import type { FormField, ListItem } from '~/forms/fields/form-field'

const isItem = (value: unknown): value is ListItem => Boolean(value)

/** Nothing chosen is the same in all its forms. */
const isNoItem = (value: unknown) => !value || Object.keys(value).length === 0

/** The same choice under the same name. */
export function deepCompareItem(a: unknown, b: unknown) {
  if (isNoItem(a) || isNoItem(b)) return isNoItem(a) && isNoItem(b)
  return isItem(a) && isItem(b) && a.id === b.id && a.label === b.label
}

export function deepCompareLists(a: unknown, b: unknown) {
  if (!Array.isArray(a) && !Array.isArray(b)) return isNoItem(a) && isNoItem(b)
  if (!Array.isArray(a) || !Array.isArray(b)) return false
  return a.length === b.length && a.every((item, index) => deepCompareItem(item, b[index]))
}

/** Whether two values of a field mean the same answer. */
export function valueIsEqual({ type, options }: FormField, a: unknown, b: unknown) {
  if (type === 'text_short' || type === 'text_long') return a === b
  if (type === 'list') return (options.selectMany ? deepCompareLists : deepCompareItem)(a, b)
  return angular.equals(a, b)
}
