import { buildLogger } from '~/organizations/logger'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import type { OrgRecord } from '~/organizations/org-record'
import { buildCreateRequest } from '~/state/requests/record-requests'
import { getCreateOrg } from './selectors'

/** Makes the member the owner of a new organization. */
export const createOrgRequest = buildCreateRequest<Pick<OrgRecord, 'name' | 'description'>>({
  ...getCreateOrg,
  path: ORGANIZATION_COLLECTION,
  logger: buildLogger('redux'),
})
