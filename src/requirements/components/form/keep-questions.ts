import angular from 'angular'
import type { FormRequirement } from '~/requirements/requirement-record'

/**
 * The newer record with the same list of questions, as long as they ask the same: another list would end
 * the editing of the answers.
 */
export function keepQuestions(before: FormRequirement | null, now: FormRequirement | null) {
  const known = before?.formResponse
  const response = now?.formResponse
  if (!known || !response || known.id !== response.id) return now
  if (!angular.equals(known.fields, response.fields)) return now
  return { ...now, formResponse: { ...response, fields: known.fields } }
}
