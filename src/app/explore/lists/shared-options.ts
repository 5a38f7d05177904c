import { sortByProperty } from '~/core-utilities/lists'
import { buildLogger } from '~/core-utilities/logging/logger'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'

/** By name, as people count: "Site 2" comes before "Site 10". */
export const applySortOptions = <Item extends { name?: string }>(items: Item[]) =>
  items.sort(sortByProperty('name', true, true))

/** What the lists have in common in which a member chooses where to work. */
export const NAVIGATION_LIST_OPTIONS = {
  ...BASE_REDUX_LIST_OPTIONS,
  pageSize: 100,
  useAutoFilter: true,
  applySortOptions,
  logger: buildLogger('app/navigation/redux'),
}
