import type { ComponentType } from 'react'
import type { FieldType } from '~/forms/fields/field-type'
import { AnswerText } from './answer-text'
import { DateFieldEdit } from './date-field'
import { DurationFieldEdit } from './duration-field'
import type { FieldEditProps, FieldViewProps } from './field-props'
import { ListFieldEdit } from './list-field'
import { ScaleFieldEdit } from './scale-field'
import { TextLongFieldEdit, TextShortFieldEdit } from './text-fields'

// Places, files and links to records are asked for by older forms only, and keep their answers.

export const EditFields: Partial<Record<FieldType, ComponentType<FieldEditProps>>> = {
  date: DateFieldEdit,
  duration: DurationFieldEdit,
  list: ListFieldEdit,
  scale: ScaleFieldEdit,
  text_long: TextLongFieldEdit,
  text_short: TextShortFieldEdit,
}

export const ViewFields: Partial<Record<FieldType, ComponentType<FieldViewProps>>> =
  Object.fromEntries(Object.keys(EditFields).map((type) => [type, AnswerText]))
