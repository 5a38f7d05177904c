import type { MessageKey } from '~/i18n/en'
import type { FieldError } from './field-error'

type ErrorLists = Record<string, FieldError[]>

/** What the last validation of an instance found: a list of errors under each field's name. */
export class ValidationErrors {
  #size = 0

  $reset() {
    for (const name of Object.keys(this)) this.#lists[name] = []
    this.#size = 0
  }

  /** What is wrong with the instance as a whole, in the way in which failures name their message. */
  $setReason(code: MessageKey) {
    Object.defineProperty(this, 'code', { value: code, configurable: true })
  }

  $size() {
    return this.#size
  }

  $addError(name: string, error: FieldError) {
    // Messages name the values as texts, "null" included.
    for (const [key, value] of Object.entries(error.arguments))
      Object.assign(error.arguments, { [key]: String(value) })
    this.#lists[name] = [...(this.#lists[name] ?? []), error]
    this.#size += 1
  }

  $addErrors(name: string, errors: unknown) {
    if (Array.isArray(errors)) for (const error of errors) this.$addError(name, error)
  }

  toArray() {
    return Object.values(this.#lists).filter((errors) => errors.length)
  }

  get #lists() {
    return this as unknown as ErrorLists
  }
}
