/*
 * Builds the edit dialog from the fields of the create form and a contact person, chosen with
 * `PocField`.
 */
import { buildFormModal } from '~/core-components/entry/form/form-dialogs'
import { ORGANIZATION_FIELDS } from './organization-form'
import { PocField } from './poc-field'

export const EditedOrganization = buildFormModal({
  title: 'organizations.edit.header.label',
  fields: {
    ...ORGANIZATION_FIELDS,
    poc: { label: 'organizations.properties.poc.label', input: PocField },
  },
})
