import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildPeopleList, PEOPLE_COMPONENT_OPTIONS } from './build-people-list'
import { defaultFilterOptions } from './people-choice'
import { getPeopleSelectorList } from './selectors'

/** Those among whom somebody is chosen. */
export const reduxList = buildPeopleList({
  ...getPeopleSelectorList,
  useFilterOptions: true,
  defaultFilterOptions,
})

export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options, {
  ...PEOPLE_COMPONENT_OPTIONS,
  excludeFilterModalOptions: true,
  useInitFilter: true,
})
