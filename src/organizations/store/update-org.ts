import { buildEditDialog } from '~/core-components/entry/form/form-dialogs'
import { ORGANIZATION_FIELDS } from '~/organizations/components/organization-form'
import { buildLogger } from '~/organizations/logger'
import { ORGANIZATION_COLLECTION, UPDATE_ORG_PREFIX } from '~/organizations/names'
import { getUpdateOrg } from './selectors'

/** The dialog that edits an organization, and its command. */
export const { requestModal: updateOrgRequestModal } = buildEditDialog({
  prefix: UPDATE_ORG_PREFIX,
  getState: getUpdateOrg,
  path: ORGANIZATION_COLLECTION,
  title: 'organizations.edit.header.label',
  fields: ORGANIZATION_FIELDS,
  logger: buildLogger('redux'),
})
