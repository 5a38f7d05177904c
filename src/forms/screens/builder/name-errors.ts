import type { NamedError } from '~/core-utilities/field-errors'
import { FieldSchema, type SchemaError } from '~/forms/fields/field-schema'
import type { FormField } from '~/forms/fields/form-field'

/** What is wrong with the texts of a question, for the inputs where they are mended. */
export const nameErrors = ({ id }: FormField, errors: readonly SchemaError[]): NamedError[] =>
  errors.flatMap(({ keyword, path }) => {
    const text = path.replace('#/', '')
    const rules = FieldSchema.properties?.[text]
    const max = typeof rules === 'object' && rules.maxLength
    if (!max) return []
    const field = `${id}.${text}`
    return keyword === 'maxLength'
      ? { field, code: 'default.invalid.max.string.message', arguments: { max } }
      : { field, code: 'default.blank.message' }
  })
