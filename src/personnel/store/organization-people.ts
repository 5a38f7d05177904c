import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { buildLogger } from '~/personnel/logger'
import type { PeopleRecord } from '~/personnel/people-record'
import { buildWholeList } from '~/state/lists/whole-list'
import { getOrganizationPeople } from './selectors'

/**
 * Everybody in an organization. A team or a membership only names ids: as live records each of them
 * would take listeners of its own.
 */
export const organizationPeople = buildWholeList<PeopleRecord>({
  ...getOrganizationPeople,
  cacheOptions: keepCopies(getOrganizationPeople.prefix),
  listPath: (organization) => `${ORGANIZATION_COLLECTION}/${organization}/people`,
  syncNotifier: buildParentChannelSyncNotifier(ORGANIZATION_COLLECTION, 'people'),
  logger: buildLogger('redux'),
})
