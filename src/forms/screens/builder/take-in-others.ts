import angular from 'angular'
import type { FormField } from '~/forms/fields/form-field'

const find = (fields: readonly FormField[], { id }: FormField) =>
  fields.find((field) => field.id === id)

/** The version is no part of it: the server stamps what it stores. */
const isSameQuestion = (one: FormField, other: FormField) =>
  angular.equals({ ...one, version: '' }, { ...other, version: '' })

export const areSameQuestions = (some: readonly FormField[], others: readonly FormField[]) =>
  some.length === others.length &&
  some.every((field, at) => isSameQuestion(field, others[at] as FormField))

/**
 * Brings what somebody else has saved into the questions that are edited here: what was added, changed
 * and deleted there, but for what was changed here too.
 */
export function takeInOthers(
  fields: FormField[],
  /** What both began with. */
  former: readonly FormField[],
  latest: readonly FormField[],
) {
  const untouched = fields.filter((field) => {
    const stored = find(former, field)
    return stored && isSameQuestion(field, stored)
  })
  for (const field of untouched) {
    const theirs = find(latest, field)
    if (!theirs) fields.splice(fields.indexOf(field), 1)
    else if (!isSameQuestion(theirs, field)) angular.copy(theirs, field)
  }
  let place = 0
  for (const theirs of latest) {
    const at = fields.findIndex(({ id }) => id === theirs.id)
    if (at >= 0) place = at + 1
    else if (!find(former, theirs)) fields.splice(place++, 0, angular.copy(theirs))
  }
}
