import { keepCopies } from '~/core-utilities/storage'
import { PEOPLE_LIST_PREFIX } from '~/personnel/names'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildPeopleList, PEOPLE_COMPONENT_OPTIONS } from './build-people-list'
import { getPeopleList } from './selectors'

/** All people and teams of an organization. */
export const reduxList = buildPeopleList({
  prefix: PEOPLE_LIST_PREFIX,
  getState: getPeopleList,
  cacheOptions: keepCopies(PEOPLE_LIST_PREFIX),
  useDelete: true,
  deleteItemPath: (id, { collection }) => `${collection}/${id}`,
})

export const componentOptions = applyDefaultReduxListComponentOptions(
  reduxList.options,
  PEOPLE_COMPONENT_OPTIONS,
)
