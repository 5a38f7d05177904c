/*
 * Puts together the list of a member's organizations, searched by name, and derives the options of
 * its list component from it.
 */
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
  ...getNavOrganizations,
  cacheOptions: keepCopies(getNavOrganizations.prefix),
  // The parent is the user and not a record chosen before: 'u1' gives 'users/u1/organizations'.
  // That is why the notifier is the one for user channels.
  listPath: (userId) => `users/${userId}/organizations`,
  syncNotifier: buildUserChannelSyncNotifier('organizations'),
  isVisible: (organization, { filter }) => matches(organization, filter),
})

/**
 * Reads the options that the list ended up with, so it has to stand after the list.
 */
export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options)
