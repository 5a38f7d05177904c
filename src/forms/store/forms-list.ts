/*
 * Defines the list of an organization's forms: loaded by the organization's id, kept in step by a
 * notifier on the same parent, and copied to storage under the prefix of its selector. Search and
 * order both work on the title. The actions and the component options are derived from this one
 * list, so a change to its options reaches them too.
 */
import { sortByProperty } from '~/core-utilities/lists'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import type { FormRecord } from '~/forms/form-record'
import { logger } from '~/forms/logger'
import { FORM_COLLECTION } from '~/forms/names'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { ReduxList } from '~/state/lists/redux-list'
import { getForms } from './selectors'

/**
 * Each word of the filter has to be found, in whatever order and case: "SITE check" finds "Check
 * of the site", "site uncheck" does not.
 */
const matches = applyAutoFilter(['title'], 1)

/**
 * Sorts the given array itself, so pass one that may be changed. Numbers count by value and case
 * does not matter: Form 2 stands before form 10.
 */
export const applySortOptions = (forms: FormRecord[]) =>
  forms.sort(sortByProperty('title', true, true))

/** The forms of an organization, to choose from and to delete. */
export const reduxList = new ReduxList<FormRecord>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getForms,
  pageSize: 100,
  hasParentId: true,
  listPath: (organizationId) => `${ORGANIZATION_COLLECTION}/${organizationId}/forms`,
  syncNotifier: buildParentChannelSyncNotifier(ORGANIZATION_COLLECTION, 'forms'),
  useDelete: true,
  deleteItemPath: (id) => `${FORM_COLLECTION}/${id}`,
  useAutoFilter: true,
  isVisible: (form, { filter }) => matches(form, filter),
  applySortOptions,
  cacheOptions: keepCopies(getForms.prefix),
  logger,
})

export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options)
export const { actions: formsListActions } = reduxList
