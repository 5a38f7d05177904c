import { type ComponentType, createElement, type FunctionComponent, useRef } from 'react'
import {
  type ChangeEvent,
  type Constraints,
  type FieldError,
  FormField,
  type FormFieldProps,
  type InputType,
} from '~/core-components/entry/fields'
import { I18nComponent } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { buildFormHOC } from './build-form'
import { Form } from './form'
import type { FormHOCOptions, FormViewProps } from './form-types'
import { useRefusal } from './use-refusal'

/** What the input of one field is given. */
export interface FormInputProps<Value> {
  label: string
  placeholder?: string
  value: Value | null
  constraints?: Constraints
  isRequired: boolean
  isEditing?: boolean
  isSaving?: boolean
  disabled: boolean
  /** What the form finds wrong. */
  error?: FieldError
  onChange(event: ChangeEvent<Value | null>): void
}

/** One field of a form, under the name of the member that it edits. */
export interface FormEntry<Model> {
  label: MessageKey
  placeholder?: MessageKey
  type?: InputType
  /** Takes the place of the kit's own input, such as a choice among records. */
  input?: FunctionComponent<FormInputProps<never>>
  /** Without them anything goes, nothing too. */
  constraints?: Constraints
  /** Keeps in `hasError` what the field says about its value. */
  useError?: boolean
  canEdit?: boolean | ((model: Model | null | undefined) => boolean)
  /** The name of the value that it makes up with other fields. */
  partOf?: MessageKey
  /** Reads what the model keeps elsewhere than under the field's name. */
  getValue?(model: Model | null | undefined): unknown
}

export type FormEntries<Model> = Record<string, FormEntry<Model>>

type ValueOf<Entry> = Entry extends { input: FunctionComponent<FormInputProps<infer Value>> }
  ? Value
  : Entry extends { type: 'number' }
    ? number
    : Entry extends { type: 'checkbox' }
      ? boolean
      : string

/** What a form of these fields holds. */
export type ValuesOf<Entries> = { [Name in keyof Entries]: ValueOf<Entries[Name]> }

/** How a field is judged where its own rules don't suffice, as when it depends on another one. */
type FieldChecks = Pick<
  FormFieldProps,
  'onValidate' | 'triggerValidate$' | 'isRequired' | 'onPaste' | 'onLeave'
> & {
  /** What the field lacks, where that is not for its own rules to say. */
  lack?: FieldError
}

/** A hook that gives the checks of some fields by what the form holds. */
type UseChecks<Values> = (
  values: FormViewProps<Values>['internalModel'],
  onChange: FormViewProps<Values>['onChange'],
) => {
  [Name in keyof Values]?: FieldChecks
}

interface FormExtras<Values extends object, Model, Saved>
  extends Pick<FormHOCOptions<Values, Model, Saved>, 'beforeSave' | 'serializeModel'> {
  useChecks?: UseChecks<Values>
}

const useNoChecks = () => ({})

type AnyInput = Partial<FormInputProps<unknown>> & Omit<FieldChecks, 'lack'>

interface EntryProps extends Omit<AnyInput, 'label' | 'placeholder'> {
  entry: FormEntry<never>
}

const EntryInput = I18nComponent(
  ({ entry: { input = FormField, type }, ...props }: AnyInput & EntryProps) => {
    // Which value belongs to which field is beyond the compiler here: `ValuesOf` pairs them.
    const Input = input as ComponentType<AnyInput & Pick<FormFieldProps, 'type'>>
    return <Input {...props} type={type} />
  },
  [
    { prop: 'label', dynamic: ({ entry }: EntryProps) => ({ code: entry.label }) },
    {
      prop: 'placeholder',
      dynamic: ({ entry }: EntryProps) => entry.placeholder && { code: entry.placeholder },
    },
  ],
)

type AnyForm = FormViewProps<Record<string, unknown>>

interface FieldsProps extends Omit<AnyForm, 'onChange'> {
  onChange: Record<string, (event: ChangeEvent<never>) => void>
  entries: FormEntries<never>
  useChecks?: UseChecks<Record<string, unknown>>
  isEditing?: boolean
  isSaving?: boolean
  /** Why the save came to nothing. */
  failure?: unknown
}

/** What a required field lacks, also when nobody has touched it. */
const getLack = ({ constraints, input }: FormEntry<never>, value: unknown) =>
  constraints?.nullable === false && String(value ?? '').trim() === ''
    ? { code: input ? 'default.select.none.message' : 'default.blank.message' }
    : null

/** The fields of a form one below the other, for views that draw more around them. */
export const FormFields = ({
  entries,
  useChecks = useNoChecks,
  onSave,
  isEditing,
  isSaving,
  failure,
  ...form
}: FieldsProps) => {
  const checks = useChecks(form.internalModel, form.onChange as AnyForm['onChange'])
  const place = useRef<HTMLFormElement>(null)
  const getError = useRefusal({ place, values: form.internalModel, failure, isSaving })
  return (
    <Form ref={place} onSubmit={onSave}>
      {Object.entries(entries).map(([name, entry]) => {
        const value = form.internalModel[name]
        const { lack = getLack(entry, value), ...rules } = checks[name] ?? {}
        return (
          <EntryInput
            key={name}
            entry={entry}
            value={value}
            constraints={entry.constraints}
            isRequired={entry.constraints?.nullable === false}
            isEditing={isEditing}
            isSaving={isSaving}
            disabled={!form.canEdit[name]}
            error={getError(name, lack)}
            onChange={form.onChange[name]}
            {...rules}
          />
        )
      })}
    </Form>
  )
}

/** The description of a form's state, from that of its fields. */
export const toFields = <Name extends string, Entry extends object>(
  entries: Readonly<Record<Name, Entry>>,
) =>
  Object.entries<Entry>(entries).map(([property, entry]) => ({
    property: property as Name,
    ...entry,
  }))

/** Makes a form that shows its fields one below the other, in their order. */
export const buildFieldsForm = <
  Model,
  const Entries extends FormEntries<Model>,
  Saved = Partial<ValuesOf<Entries>>,
>(
  entries: Entries & FormEntries<Model>,
  { useChecks, ...options }: FormExtras<ValuesOf<Entries>, Model, Saved> = {},
) =>
  buildFormHOC<ValuesOf<Entries>, Model, Saved>(
    (form) =>
      createElement(FormFields, { ...form, entries, useChecks: useChecks as UseChecks<object> }),
    {
      fields: toFields(entries),
      ...options,
    },
  )
