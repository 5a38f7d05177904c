/*
 * Builds the request and the dialog with which an organization is edited, both bound to the same
 * part of the state.
 */
import { getId } from '~/core-utilities/links'
import { buildLogger } from '~/organizations/logger'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import type { OrgRecord } from '~/organizations/org-record'
import { buildUpdateRequestModal } from '~/state/modals/request-modal-builders'
import { getUpdateOrg } from './selectors'

/** What the form may change. */
type OrgChanges = Partial<Pick<OrgRecord, 'name' | 'description' | 'poc'>>

export const { requestModal: updateOrgRequestModal } = buildUpdateRequestModal<
  { model: OrgRecord },
  OrgChanges
>({
  ...getUpdateOrg,
  path: ORGANIZATION_COLLECTION,
  // The contact is sent as an id: a name with a `poc` becomes the name with a `pocId`. Without a
  // `poc` the key is left out altogether.
  buildBody: ({ poc, ...changes }) =>
    poc === undefined ? changes : { ...changes, pocId: getId(poc) },
  // Imported only when called.
  loadComponent: async () =>
    (await import('~/organizations/components/update-org-dialog')).EditedOrganization,
  logger: buildLogger('redux'),
})
