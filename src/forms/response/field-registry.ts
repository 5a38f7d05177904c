import type { ComponentType } from 'react'
import type { FieldType } from '~/forms/fields/field-type'
import { DateFieldEdit, DateFieldView } from './date-field'
import { DurationFieldEdit, DurationFieldView } from './duration-field'
import type { FieldEditProps, FieldViewProps } from './field-props'
import { ListFieldEdit, ListFieldView } from './list-field'
import { ScaleFieldEdit, ScaleFieldView } from './scale-field'
import {
  TextLongFieldEdit,
  TextLongFieldView,
  TextShortFieldEdit,
  TextShortFieldView,
} from './text-fields'

// Places, files and links to records are asked for by older forms only, and keep their answers.

export const EditFields: Partial<Record<FieldType, ComponentType<FieldEditProps>>> = {
  date: DateFieldEdit,
  duration: DurationFieldEdit,
  list: ListFieldEdit,
  scale: ScaleFieldEdit,
  text_long: TextLongFieldEdit,
  text_short: TextShortFieldEdit,
}

export const ViewFields: Partial<Record<FieldType, ComponentType<FieldViewProps>>> = {
  date: DateFieldView,
  duration: DurationFieldView,
  list: ListFieldView,
  scale: ScaleFieldView,
  text_long: TextLongFieldView,
  text_short: TextShortFieldView,
}
