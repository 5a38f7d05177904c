import type { ComponentProps, ComponentType } from 'react'
import type { FieldValue } from '~/core-components/entry/fields'
import { buildFieldsForm, type ValuesOf } from '~/core-components/entry/form/fields-form'
import { FormWarning } from '~/core-components/entry/form/form-warning'
import { YesNoField } from '~/core-components/entry/form/yes-no-field'
import type { FileRequirement, FormRequirement } from '~/requirements/requirement-record'
import { FormChoice } from './form-choice'

/** What comes from the template stays as the template has it. */
export const canEditChildProp = (model?: { requirement?: unknown } | null) => !model?.requirement

const NAME = {
  label: 'requirements.files.details.name.label',
  constraints: { nullable: false },
  canEdit: canEditChildProp,
} as const

const DESCRIPTION = {
  label: 'requirements.files.details.description.label',
  type: 'text_long',
  constraints: { nullable: true },
} as const

/** Neither passes the other, whoever changes them. */
const COUNTS = 'requirements.files.details.counts.label'

const FILE_FIELDS = {
  name: NAME,
  minimumFileCount: {
    label: 'requirements.files.details.min.label',
    partOf: COUNTS,
    type: 'number',
    constraints: { nullable: false, min: 0 },
  },
  maximumFileCount: {
    label: 'requirements.files.details.max.label',
    partOf: COUNTS,
    type: 'number',
    constraints: { nullable: false, min: 1 },
  },
  countIsEnforced: { label: 'requirements.files.details.enforced.label', input: YesNoField },
  description: DESCRIPTION,
} as const

type Counts = Partial<Record<keyof ValuesOf<typeof FILE_FIELDS>, FieldValue>>
type Change = { next: FieldValue }

const isNumber = (value: FieldValue) => typeof value === 'number'

/** Neither count passes the other; an empty one is left to the field's own rules. */
const useChecks = ({ minimumFileCount: least, maximumFileCount: most }: Counts) => ({
  minimumFileCount: {
    onValidate: ({ next }: Change) =>
      isNumber(next) && isNumber(most) && Number(next) > Number(most)
        ? { value: most, error: null }
        : null,
  },
  maximumFileCount: {
    onValidate: ({ next }: Change) =>
      isNumber(next) && isNumber(least) && Number(next) < Number(least)
        ? { value: least, error: null }
        : null,
  },
})

/** With a word on why some fields can't be changed. */
const withWarning = <
  Props extends { model?: { requirement?: unknown } | null; isEditing?: boolean },
>(
  Fields: ComponentType<Props>,
) => {
  const RequirementForm = (props: Props) => (
    <>
      {props.isEditing && !canEditChildProp(props.model) && (
        <FormWarning message="requirements.details.configuredbytemplate.warning.label" />
      )}
      <Fields {...props} />
    </>
  )
  return RequirementForm
}

const FileFields = buildFieldsForm<Partial<FileRequirement>, typeof FILE_FIELDS>(FILE_FIELDS, {
  useChecks,
})

/** What is asked of files: how many there are to be, and of what. */
export const FileRequirementForm = withWarning<ComponentProps<typeof FileFields>>(FileFields)

const FORM_FIELDS = {
  name: NAME,
  description: DESCRIPTION,
  form: {
    label: 'requirements.forms.form.label',
    input: FormChoice,
    // The server takes none without a form.
    constraints: { nullable: false },
    canEdit: canEditChildProp,
  },
} as const

const FormFields = buildFieldsForm<Partial<FormRequirement>, typeof FORM_FIELDS>(FORM_FIELDS)

/** Which form is to be filled in. */
export const FormRequirementForm = withWarning<ComponentProps<typeof FormFields>>(FormFields)
