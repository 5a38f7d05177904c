import type { AnswerEntry } from './fields/answer'
import type { FormField } from './fields/form-field'

/** A form as the server lists it. */
export interface FormRecord {
  id: string
  collection: string
  title: string
  description?: string
  currentVersion?: string
}

/** The questions of a version of a form, and the answers, each at the place of its question. */
export interface FormResponseRecord {
  id: string
  formVersion: string
  fields: FormField[]
  responses: (AnswerEntry | null)[]
}
