/*
 * Maps the type of a field to the component that edits its answer and to the one that shows it.
 * FormFieldResponse looks them up by field.type, so all edit components take the same props. For
 * reading, the types share AnswerText.
 */
import type { ComponentType } from 'react'
import type { ForOffered } from '~/forms/fields/field-type'
import { AnswerText } from './answer-text'
import { DateFieldEdit } from './date-field'
import { DurationFieldEdit } from './duration-field'
import type { FieldEditProps, FieldViewProps } from './field-props'
import { ListFieldEdit } from './list-field'
import { ScaleFieldEdit } from './scale-field'
import { TextLongFieldEdit, TextShortFieldEdit } from './text-fields'

export const EditFields: ForOffered<ComponentType<FieldEditProps>> = {
  date: DateFieldEdit,
  duration: DurationFieldEdit,
  list: ListFieldEdit,
  scale: ScaleFieldEdit,
  text_long: TextLongFieldEdit,
  text_short: TextShortFieldEdit,
}

export const ViewFields: ForOffered<ComponentType<FieldViewProps>> = {
  date: AnswerText,
  duration: AnswerText,
  list: AnswerText,
  scale: AnswerText,
  text_long: AnswerText,
  text_short: AnswerText,
}
