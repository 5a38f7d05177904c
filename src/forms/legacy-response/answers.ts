import angular from 'angular'
import type { NamedError } from '~/core-utilities/field-errors'
import type { AnswerDraft } from '~/forms/answer-draft'
import { type AnswerEntry, heldValue, type MergedField } from '~/forms/fields/answer'
import { serializeDates } from '~/forms/fields/answer-text'
import type { FieldOptions } from '~/forms/fields/form-field'
import { byQuestion, mergeAnswers, settleAnswers } from '~/forms/fields/merge-answers'
import { type MergedFields, ofVersion } from '~/forms/fields/merge-fields'
import { createFromFormField } from '~/forms/fields/new-answer'
import { validateFieldResult } from '~/forms/fields/validate-answer'
import type { FormResponseRecord } from '~/forms/form-record'
import { FORM_COLLECTION, FORM_RESPONSE_COLLECTION } from '~/forms/names'
import { toEntered } from '~/forms/response/answer-values'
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

/** What was entered, beside what its member saw. */
interface Begun {
  seen: MergedFields
  fields: MergedFields
  /** What was answered to questions that were deleted meanwhile. */
  lost?: readonly MergedField[]
  /** What went out earlier, without a reply. */
  sent?: readonly MergedFields[]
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
  seen: MergedFields
  /** What the member has answered to questions that were deleted meanwhile. */
  lost: readonly MergedField[] = []
  /** Until a reply says that the server has it. */
  sent: readonly MergedFields[] = []
  private decision?: Promise<void>
  private stored: unknown
  /** The record has an answer to each of these questions, and is of their version. */
  private isStored: boolean

  constructor(
    readonly record: FormResponse,
    merged: MergedFields,
    former?: Begun,
  ) {
    const stored = this.readStored()
    this.stored = stored
    this.isStored =
      stored?.length === merged.length &&
      record.$getOriginalValue('formVersion') === merged.formVersion
    this.known = complete(merged)
    this.fields = complete(merged)
    this.seen = this.known
    if (former) this.goOn(former)
  }

  /** Puts what was entered elsewhere, or before others have answered, on top of the stored answers. */
  goOn({ seen, fields, lost = [], sent = [] }: Begun) {
    const edit = mergeAnswers({ base: seen, mine: fields, theirs: this.known, sent })
    this.sent = sent
    this.lost = [...lost, ...edit.lost]
    this.seen = edit.seen
    this.fields = complete(edit.merged)
  }

  /** As they are kept on the device until they are saved. */
  toDraft(): AnswerDraft {
    const { record, fields, lost } = this
    const { $id: id, form, $class } = record
    const title = $class.$$services.linked.peek({ id: form, collection: FORM_COLLECTION })
    const questions: MergedField[] = [...fields, ...lost]
    const seen = byQuestion(this.seen)
    const changed = questions.filter((one) => !angular.equals(one.response, seen[one.id]))
    const entered = serializeDates(changed.map(({ response }) => response ?? null)) ?? []
    const formResponse: FormResponseRecord = {
      id,
      // With questions that are deleted by now it is of no version.
      formVersion: lost.length > 0 ? '' : fields.formVersion,
      fields: questions.map(({ field }) => field),
      responses: serializeDates(questions.map((one) => seen[one.id] ?? null)) ?? [],
    }
    // The member goes on with the answers themselves.
    return structuredClone({
      record: { id, collection: FORM_RESPONSE_COLLECTION, name: `${title ?? ''}`, formResponse },
      answers: Object.fromEntries(
        changed.map(({ field }, at) => [field.id, toEntered(field, entered[at])]),
      ),
    })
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
    const { seen, fields, known, lost, sent } = this
    const edit = { base: seen, mine: fields, theirs: known, sent }
    this.fields = complete(await settleAnswers(edit, lost))
    this.seen = known
    this.lost = []
  }

  /** Settled when the member has answered what they are asked just now. */
  async whenDecided() {
    await this.decision?.catch(() => {})
  }

  /** Puts them into the record, where they are edits until they are stored or reverted. */
  fill() {
    const { formVersion } = this.fields
    Object.assign(this.record, { formVersion, fields: listAnswers(this.fields) })
    const sent = complete(this.fields)
    this.sent = [...this.sent, sent]
    return sent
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
    this.sent = []
    this.stored = this.readStored()
    this.isStored = true
  }

  private readStored() {
    return this.record.$getOriginalValue('fields') as (AnswerEntry | null)[] | null
  }
}
