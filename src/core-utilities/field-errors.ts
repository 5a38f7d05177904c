import { isRecord } from './is-record'

/** What is wrong with one field of what was to be saved. */
export interface NamedError {
  field: string
  /** A message key, and the one that stands in where that has no text. */
  code: string
  defaultCode?: string
  /** What the message names. */
  arguments?: object
}

const isNamed = (error: unknown): error is NamedError =>
  isRecord<NamedError>(error) && typeof error.field === 'string' && typeof error.code === 'string'

/**
 * Which fields a refused save names, whether the app found them wrong before it sent anything, or the
 * server did.
 */
export function listFieldErrors(failure: unknown): NamedError[] {
  const { fieldErrors, response } = Object(failure)
  const told = fieldErrors ?? Object(response).fieldErrors ?? Object(failure)
  return Object.values(told).flat().filter(isNamed)
}
