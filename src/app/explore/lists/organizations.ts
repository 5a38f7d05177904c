import { NAV_ORGANIZATION_LIST_PREFIX } from '~/app/explore/names'
import { getNavOrganizations } from '~/app/explore/selectors'
import { keepCopies } from '~/core-utilities/storage'
import { buildUserChannelSyncNotifier } from '~/domain/sync-notifiers'
import type { OrgRecord } from '~/organizations/org-record'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { ReduxList } from '~/state/lists/redux-list'
import { NAVIGATION_LIST_OPTIONS } from './shared-options'

const matches = applyAutoFilter(['name'], 1)

/** The organizations that the member belongs to. */
export const reduxList = new ReduxList<OrgRecord>({
  ...NAVIGATION_LIST_OPTIONS,
  prefix: NAV_ORGANIZATION_LIST_PREFIX,
  cacheOptions: keepCopies(NAV_ORGANIZATION_LIST_PREFIX),
  getState: getNavOrganizations,
  listPath: (userId) => `users/${userId}/organizations`,
  syncNotifier: buildUserChannelSyncNotifier('organizations'),
  isVisible: (organization, { filter }) => matches(organization, filter),
})

export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options)
