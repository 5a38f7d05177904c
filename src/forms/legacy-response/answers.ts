import angular from 'angular'
import type { AnswerEntry, MergedField } from '~/forms/fields/answer'
import type { MergedFields } from '~/forms/fields/merge-fields'
import { createFromFormField } from '~/forms/fields/new-answer'
import { validateFieldResult } from '~/forms/fields/validate-answer'
import type { FormResponse } from './response-api'

export interface AnsweredField extends MergedField {
  response: AnswerEntry
}

/** Where a response has no answer, as old ones may, the question starts with its default. */
const withAnswer = ({ response, ...merged }: MergedField): AnsweredField => ({
  ...merged,
  response: response ?? createFromFormField(merged.field, true, true),
})

/** The answers of one response while they are shown and edited. */
export class Answers {
  readonly fields: AnsweredField[]
  /** As they were shown first: what differs, the member has changed. */
  private shown: AnswerEntry[]
  private readonly formVersion: string
  /** The stored list has as many answers as the form has questions. */
  private isWhole: boolean

  constructor(
    readonly record: FormResponse,
    merged: MergedFields,
  ) {
    this.formVersion = merged.formVersion
    this.fields = merged.map(withAnswer)
    this.shown = angular.copy(this.list())
    this.isWhole = this.stored?.length === merged.length
  }

  isDirty() {
    return !this.isWhole || this.isEdited()
  }

  isEdited() {
    return !angular.equals(this.list(), this.shown)
  }

  getErrors() {
    return this.fields.flatMap(({ field, response }) => validateFieldResult(response, field))
  }

  /** What to store: where others have answered meanwhile and this member has not, theirs stay. */
  collect() {
    const isSameVersion = this.record.$getOriginalValue('formVersion') === this.formVersion
    const stored = isSameVersion ? this.stored : null
    this.fields.forEach((field, at) => {
      if (!angular.equals(field.response, this.shown[at])) return
      const latest = stored?.find((entry) => entry?.id === field.id)
      if (latest) field.response = angular.copy(latest)
    })
    return angular.copy(this.list())
  }

  /** Takes back what the member has changed. */
  reset() {
    this.fields.forEach((field, at) => {
      field.response = angular.copy(this.shown[at] as AnswerEntry)
    })
  }

  /** They are the stored ones now. */
  settle(saved: AnswerEntry[]) {
    this.shown = saved
    this.isWhole = true
  }

  private get stored() {
    return this.record.$getOriginalValue('fields') as (AnswerEntry | null)[] | null
  }

  private list() {
    return this.fields.map(({ response }) => response)
  }
}
