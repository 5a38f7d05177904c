/*
 * Declares an organization's name and description once, for the create card's form and for the
 * edit dialog, which spreads the same fields and adds another.
 */
import { buildFieldsForm } from '~/core-components/entry/form/fields-form'
import type { OrgRecord } from '~/organizations/org-record'

export const ORGANIZATION_FIELDS = {
  name: { label: 'organizations.properties.name.label', constraints: { nullable: false } },
  description: { label: 'organizations.properties.description.label', type: 'text_long' },
} as const

export const OrganizationForm = Object.assign(
  buildFieldsForm<OrgRecord, typeof ORGANIZATION_FIELDS>(ORGANIZATION_FIELDS),
  { displayName: 'OrganizationForm' },
)
