import { type Schema, Validator } from '@cfworker/json-schema'
import { OPTIONS_CONSTRAINTS, type OptionConstraint } from './field-options'
import { FIELD_TYPES, type FieldType } from './field-type'
import type { OptionName } from './form-field'

export interface SchemaError {
  /** The rule of the schema that was broken. */
  keyword: string
  /** Where in the field, as in "#/title". */
  path: string
  message: string
}

/** The lists that fields hold, and what their entries are. */
const ENTRIES: { [Name in OptionName]?: Schema } = {
  items: {
    type: 'object',
    properties: { id: { type: 'number' }, value: { type: 'string' } },
  },
  domainCollections: { type: 'string' },
}

function optionSchema(name: string, { type, min, inList, defaultValue }: OptionConstraint): Schema {
  if (type === 'JSON')
    return { type: 'array', items: ENTRIES[name as OptionName], default: defaultValue }
  return {
    type,
    ...(min !== undefined && { minimum: min }),
    ...(inList && { enum: [...inList] }),
    default: defaultValue,
  }
}

const optionsSchema = (type: FieldType): Schema => ({
  title: type,
  type: 'object',
  properties: Object.fromEntries(
    Object.entries(OPTIONS_CONSTRAINTS[type]).map(([name, constraint]) => [
      name,
      optionSchema(name, constraint),
    ]),
  ),
})

/** What a stored field looks like. Members that it doesn't name pass, as older fields may hold them. */
export const FieldSchema: Schema = {
  properties: {
    id: { type: 'string' },
    title: { type: 'string', minLength: 1, maxLength: 200 },
    description: { type: 'string', minLength: 0, maxLength: 1000 },
    type: { type: 'string', enum: FIELD_TYPES },
    version: { type: 'string' },
    options: { type: 'object', anyOf: FIELD_TYPES.map(optionsSchema) },
  },
}

const validator = new Validator(FieldSchema, '2020-12', false)

/** True, or everything that is wrong with a field. */
export function validateField(field: unknown): true | SchemaError[] {
  // As it would be stored, without members that hold nothing.
  const { valid, errors } = validator.validate(JSON.parse(JSON.stringify(field) ?? 'null'))
  return (
    valid ||
    errors.map(({ keyword, instanceLocation, error }) => ({
      keyword,
      path: instanceLocation,
      message: error,
    }))
  )
}
