import angular from 'angular'
import type { FormField } from '~/forms/fields/form-field'

/** The version is no part of it: the server stamps what it stores. */
export const isSameQuestion = (one?: FormField, other?: FormField) =>
  angular.equals({ ...one, version: '' }, { ...other, version: '' })

export const areSameQuestions = (some: readonly FormField[], others: readonly FormField[]) =>
  some.length === others.length && some.every((field, at) => isSameQuestion(field, others[at]))
