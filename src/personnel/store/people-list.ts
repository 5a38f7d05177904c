/*
 * Sets up the list of an organization's people and teams, with copies kept and deletion enabled,
 * and derives its component options.
 */
import { keepCopies } from '~/core-utilities/storage'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildPeopleList, PEOPLE_COMPONENT_OPTIONS } from './build-people-list'
import { getPeopleList } from './selectors'

/** All people and teams of an organization. */
export const reduxList = buildPeopleList({
  ...getPeopleList,
  cacheOptions: keepCopies(getPeopleList.prefix),
  useDelete: true,
  // The list mixes collections, so the record names its own: team 't1' gives 'teams/t1'.
  deleteItemPath: (id, { collection }) => `${collection}/${id}`,
})

export const componentOptions = applyDefaultReduxListComponentOptions(
  reduxList.options,
  PEOPLE_COMPONENT_OPTIONS,
)
