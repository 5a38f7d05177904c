import angular from 'angular'
import type { NamedError } from '~/core-utilities/field-errors'
import { type AnswerEntry, heldValue, type MergedField } from '~/forms/fields/answer'
import type { FieldOptions } from '~/forms/fields/form-field'
import { mergeAnswers, settleAnswers, tellDeleted } from '~/forms/fields/merge-answers'
import { type MergedFields, ofVersion } from '~/forms/fields/merge-fields'
import { createFromFormField } from '~/forms/fields/new-answer'
import { validateFieldResult } from '~/forms/fields/validate-answer'
import type { FormResponse } from './response-api'

export interface AnsweredField extends MergedField {
  response: AnswerEntry
}

/** Where a response has no answer, as old ones may, the question starts with its default. */
const complete = (merged: MergedFields): MergedFields<AnsweredField> =>
  ofVersion(
    merged.formVersion,
    merged.map(({ response, ...question }) => ({
      ...question,
      response: response ? angular.copy(response) : createFromFormField(question.field, true, true),
    })),
  )

const listAnswers = (merged: MergedFields<AnsweredField>) => merged.map(({ response }) => response)

/** How a text is too short or too long. The general sentences speak of numbers. */
const getLengthError = (text: unknown, { minLength: min, maxLength: max }: FieldOptions) =>
  min && String(text ?? '').length < min
    ? { code: 'default.invalid.min.string.message', arguments: { min } }
    : { code: 'default.invalid.max.string.message', arguments: { max } }

/** An optional question may be left empty, whatever its answers have to look like. */
function getErrors({ field: { options }, response }: AnsweredField): NamedError[] {
  const value = heldValue(response)
  if (!options.required && (value ?? '') === '') return []
  return validateFieldResult(response, { options }).map((error) =>
    error.defaultCode === 'default.blank.message'
      ? (error as NamedError)
      : { field: response.id, ...getLengthError(value, options) },
  )
}

/**
 * The answers of one response while they are shown and edited, with the version of the form that they
 * follow. When others have answered meanwhile, new ones take their place and go on with the edits.
 */
export class Answers {
  fields: MergedFields<AnsweredField>
  /** What differs from them, the member has changed. */
  private known: MergedFields<AnsweredField>
  /** The same, but for what others have given since to questions that the member has answered anew. */
  private seen: MergedFields
  /** What the member has answered to questions that were deleted meanwhile. */
  private lost: readonly MergedField[]
  private decision?: Promise<void>
  private stored: unknown
  /** The record has an answer to each of these questions, and is of their version. */
  private isStored: boolean

  constructor(
    readonly record: FormResponse,
    merged: MergedFields,
    former?: Answers,
  ) {
    const stored = this.readStored()
    this.stored = stored
    this.isStored =
      stored?.length === merged.length &&
      record.$getOriginalValue('formVersion') === merged.formVersion
    this.known = complete(merged)
    const edit = former && mergeAnswers({ base: former.seen, mine: former.fields, theirs: merged })
    this.lost = [...(former?.lost ?? []), ...(edit?.lost ?? [])]
    this.seen = edit?.seen ?? this.known
    this.fields = complete(edit?.merged ?? merged)
  }

  /** Such as with the tag that they belong to. */
  isGone() {
    return this.record.$isPersisted() && this.record.$isGone()
  }

  /** Others have answered since. */
  isOutdated() {
    return !this.isGone() && this.readStored() !== this.stored
  }

  isDirty() {
    const hasLost = this.lost.length > 0
    return (
      hasLost ||
      !this.isStored ||
      !angular.equals(listAnswers(this.fields), listAnswers(this.known))
    )
  }

  getErrors() {
    return this.fields.flatMap(getErrors)
  }

  /** Has the member decide where others have answered the same question, or deleted it. */
  decide() {
    this.decision = this.settleWithOthers()
    return this.decision
  }

  private async settleWithOthers() {
    const { seen, fields, known, lost } = this
    const edit = { base: seen, mine: fields, theirs: known }
    this.fields = complete(await settleAnswers(edit, lost))
    this.seen = known
    this.lost = []
  }

  /** Shows what was entered once more, but for what the member is reading just now. */
  async tellDeleted() {
    await this.decision?.catch(() => {})
    if (this.isDirty()) await tellDeleted({ base: this.known, mine: this.fields }, this.lost)
  }

  /** Puts them into the record, where they are edits until they are stored or reverted. */
  fill() {
    const { formVersion } = this.fields
    Object.assign(this.record, { formVersion, fields: listAnswers(this.fields) })
    return complete(this.fields)
  }

  /** Takes back what the member has changed. */
  reset() {
    this.fields = complete(this.known)
    this.seen = this.known
    this.lost = []
  }

  /** They are the stored ones now. */
  settle(saved: MergedFields<AnsweredField>) {
    this.known = saved
    this.seen = saved
    this.stored = this.readStored()
    this.isStored = true
  }

  private readStored() {
    return this.record.$getOriginalValue('fields') as (AnswerEntry | null)[] | null
  }
}
