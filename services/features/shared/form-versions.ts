import { FIELD_TYPES } from '../../../src/forms/fields/field-type'
import type { FormField } from '../../../src/forms/fields/form-field'
import { hash } from '../../data/hash'
import { pushId } from '../../data/push-id'
import type { Store } from '../../data/store'
import { isKey, isSame, type Value } from '../../data/value'
import {
  type Context,
  type Input,
  invalid,
  isRecord,
  linksIn,
  linkTo,
  setFields,
} from '../../model'

const versionPath = (form: string, version: unknown) => `form-versions/${form}/${version}`

/** Readers take their options for given. */
const withOptions = (field: FormField): FormField => ({ ...field, options: field.options ?? {} })

/** The questions of one version; null when there is none. */
export function readQuestions(store: Store, form: string, version: unknown): FormField[] | null {
  const text = store.read(`${versionPath(form, version)}/fields`)
  return typeof text === 'string' ? JSON.parse(text).map(withOptions) : null
}

export const currentVersionOf = (store: Store, form: string) =>
  store.read(`forms/${form}/currentVersion`)

/** Wherever a form is to be filled in. */
export const requirementsOf = (store: Store, form: string) =>
  ['form-requirements', 'asset-form-requirements'].flatMap((list) =>
    linksIn(store, linkTo('forms', form), list),
  )

const isField = (field: unknown): field is FormField =>
  isRecord(field) &&
  typeof field.id === 'string' &&
  isKey(field.id) &&
  typeof field.title === 'string' &&
  isRecord(field.options ?? {}) &&
  FIELD_TYPES.some((type) => type === field.type)

/** Depends on what is asked alone, so that a field which was not edited keeps it. */
function stamp({ version, ...field }: FormField): FormField {
  const { type, title, description = '', options } = field
  const definition: unknown = { type, title, description, options }
  return { ...field, version: hash(definition as Value) }
}

/** Makes the questions of a request the form's new version, if they differ from the current ones. */
export function storeQuestions(context: Context, form: string, { fields }: Input) {
  if (fields === undefined) return
  if (!Array.isArray(fields) || !fields.every(isField))
    throw invalid('The questions of a form are a list of fields.')
  const { store } = context
  const questions: unknown = fields.map(withOptions).map(stamp)
  const current: unknown = readQuestions(store, form, currentVersionOf(store, form))
  if (isSame(questions as Value, current as Value | null)) return
  const version = pushId()
  store.write([[versionPath(form, version), { fields: JSON.stringify(questions) }]])
  setFields(context, linkTo('forms', form), { currentVersion: version })
}
