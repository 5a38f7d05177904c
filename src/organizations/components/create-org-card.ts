import { buildCreateCard } from '~/core-components/lists/create-card'
import { createOrgRequest } from '~/organizations/store/create-org'
import { OrganizationForm } from './organization-form'

/** Opens a form for a new organization in its own place. */
export const CreateOrgCard = Object.assign(buildCreateCard(OrganizationForm, createOrgRequest), {
  displayName: 'CreateOrgCard',
})
