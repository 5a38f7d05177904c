/*
 * Gathers the functions for fields, options and answers into one injectable service. Most are
 * passed through unchanged; generateField is put together here, as it needs a key from
 * FirebaseUtil.
 */
import { injectable } from '~/platform/services'
import {
  hydrate,
  hydrateDates,
  hydrateResponseFields,
  serialize,
  serializeDates,
  serializeResponseFields,
} from './fields/answer-text'
import {
  generateOptions,
  generateOptionsConstraints,
  OPTIONS_CONSTRAINTS,
} from './fields/field-options'
import { validateField } from './fields/field-schema'
import { FieldType } from './fields/field-type'
import type { FormField } from './fields/form-field'
import { validateOptions } from './fields/validate-options'

const build = (generateKey: () => string) => ({
  OPTIONS_CONSTRAINTS,
  generateOptionsConstraints,
  generateOptions,
  // A new field gets a fresh key and the default options of its type. Its title is empty, so it
  // fails validateField until someone enters one.
  generateField: (type: FieldType = FieldType.text_short): FormField => ({
    id: generateKey(),
    title: '',
    description: '',
    type,
    options: generateOptions(type),
  }),
  validateField,
  validateOptions,
  serialize,
  hydrate,
  serializeDates,
  serializeResponseFields,
  hydrateDates,
  hydrateResponseFields,
})

/** Makes, checks and stores the fields of forms, for the screens of the legacy layer. */
export type FormUtils = ReturnType<typeof build>

/**
 * The arrow calls generateKey on its own object, once for each new field.
 */
export const buildFormUtils = injectable(['FirebaseUtil'], (FirebaseUtil) =>
  build(() => FirebaseUtil.generateKey()),
)

declare module '~/platform/services' {
  interface Services {
    FormUtils: FormUtils
  }
}
