/*
 * Sets up the list from which a person or a team is chosen, filtering records on the device by
 * name and by kind.
 */
import { keepCopies } from '~/core-utilities/storage'
import { TEAM_COLLECTION } from '~/personnel/names'
import { isUser, type PeopleRecord } from '~/personnel/people-record'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildPeopleList, isNamed, PEOPLE_COMPONENT_OPTIONS } from './build-people-list'
import { defaultFilterOptions, type PeopleFilterOptions } from './people-choice'
import { getPeopleSelectorList } from './selectors'

/** As the server chooses: the device may have kept those of another choice. */
function isOffered(record: PeopleRecord, options: Partial<PeopleFilterOptions>) {
  if (record.collection === TEAM_COLLECTION) return options.includeTeams !== false
  // Comparing with false makes a missing option count as included, so {} offers everybody.
  return (isUser(record) ? options.includeUsers : options.includeNonUsers) !== false
}

/** Those among whom somebody is chosen. */
export const reduxList = buildPeopleList({
  ...getPeopleSelectorList,
  cacheOptions: keepCopies(getPeopleSelectorList.prefix),
  useFilterOptions: true,
  defaultFilterOptions,
  // This replaces the isVisible that buildPeopleList sets, so isNamed has to be called here again;
  // without it, the name filter and the hiding of records being deleted would be lost.
  isVisible: (record, filterData) =>
    isNamed(record, filterData) && isOffered(record, filterData.filterOptions),
})

export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options, {
  ...PEOPLE_COMPONENT_OPTIONS,
  excludeFilterModalOptions: true,
  useInitFilter: true,
})
