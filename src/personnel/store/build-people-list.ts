import { first, switchMap } from 'rxjs'
import { inView$ } from '~/core-utilities/page-life'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { buildLogger } from '~/personnel/logger'
import { groupByType, peopleComparator } from '~/personnel/people-order'
import type { PeopleRecord } from '~/personnel/people-record'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { ReduxObservableListOptions } from '~/state/lists/list-options'
import type { ListItem } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'

/** Every word of the text must occur. */
export const matchesName = applyAutoFilter(['name'], 1)

export const isNamed = (
  { name, isDeleting }: ListItem<PeopleRecord>,
  { filter }: { filter: string },
) => !isDeleting && matchesName({ name }, filter)

type PeopleListOptions<FilterOptions> = Pick<
  ReduxObservableListOptions<PeopleRecord, FilterOptions>,
  'prefix' | 'getState'
> &
  Partial<ReduxObservableListOptions<PeopleRecord, FilterOptions>>

const watchPeople = buildParentChannelSyncNotifier(
  ORGANIZATION_COLLECTION,
  'people',
  'people syncNotifier',
)

/** In ms. Each of many colleagues tells every minute that they are there. */
const SIGNS_MOST_OFTEN = 60_000

/** A list of the people and teams of one organization, which is its parent. */
export const buildPeopleList = <FilterOptions = object>(
  options: PeopleListOptions<FilterOptions>,
) =>
  new ReduxList<PeopleRecord, FilterOptions>({
    ...BASE_REDUX_LIST_OPTIONS,
    pageSize: 100,
    hasParentId: true,
    useAutoFilter: true,
    listPath: (organization) => `${ORGANIZATION_COLLECTION}/${organization}/people`,
    isVisible: isNamed,
    applySortOptions: (people) => people.sort(peopleComparator),
    syncNotifier: (...given) =>
      watchPeople(...given).pipe(
        throttleEnds(SIGNS_MOST_OFTEN),
        // Nobody looks at a hidden page: once it shows again, it asks once.
        switchMap(() => inView$.pipe(first(Boolean))),
      ),
    logger: buildLogger('redux'),
    ...options,
  })

/** What every container of such a list starts from. */
export const PEOPLE_COMPONENT_OPTIONS = { listTransform: groupByType }
