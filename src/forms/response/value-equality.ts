/*
 * Decides whether two values of a field are the same answer, with a comparison picked by the
 * field's type and, for lists, by selectMany. Texts must be identical, chosen items must agree in
 * id and label, and the other types are compared by content.
 */
import angular from 'angular'
import type { FieldType } from '~/forms/fields/field-type'
import type { FieldOptions, FormField, ListItem } from '~/forms/fields/form-field'

const isItem = (value: unknown): value is ListItem => Boolean(value)

/** Nothing chosen is the same in all its forms. */
const isNoItem = (value: unknown) => !value || Object.keys(value).length === 0

/** The same choice under the same name. */
export function deepCompareItem(a: unknown, b: unknown) {
  // One empty side settles it: null and {} are the same, null and an item are not.
  if (isNoItem(a) || isNoItem(b)) return isNoItem(a) && isNoItem(b)
  return isItem(a) && isItem(b) && a.id === b.id && a.label === b.label
}

export function deepCompareLists(a: unknown, b: unknown) {
  if (!Array.isArray(a) && !Array.isArray(b)) return isNoItem(a) && isNoItem(b)
  if (!Array.isArray(a) || !Array.isArray(b)) return false
  // The order counts, so items 1 and 3 differ from 3 and 1.
  return a.length === b.length && a.every((item, index) => deepCompareItem(item, b[index]))
}

type Compare = (a: unknown, b: unknown) => boolean

const equals: Compare = (a, b) => angular.equals(a, b)
/**
 * Nothing is converted: the number 2 and the text "2" differ.
 */
const isIdentical: Compare = (a, b) => a === b

const COMPARISONS: Record<FieldType, (options: FieldOptions) => Compare> = {
  text_short: () => isIdentical,
  text_long: () => isIdentical,
  date: () => equals,
  duration: () => equals,
  scale: () => equals,
  list: ({ selectMany }) => (selectMany ? deepCompareLists : deepCompareItem),
  location: () => equals,
  file: () => equals,
  reference_link: () => equals,
}

/** Whether two values of a field mean the same answer. */
export const valueIsEqual = ({ type, options }: FormField, a: unknown, b: unknown) =>
  COMPARISONS[type](options)(a, b)
