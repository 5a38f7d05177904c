import {
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  type Observable,
  startWith,
  switchMap,
} from 'rxjs'
import { getShownId } from '~/app/model/choices'
import type { LastAccessedItem, LastAccessedList } from '~/app/model/model-state'
import type { RootState } from '~/state/root-state'

const isEntry = (entry: LastAccessedItem | null) => entry !== null

/** The head of such a list is what is current, or that nothing is. */
const withoutCurrent = (list: LastAccessedList = []) => list.slice(1).filter(isEntry)

/** The other projects and assets that the member has worked in, in the organization seen last. */
export const buildRecentEntries$ = (state$: Observable<RootState>) =>
  state$.pipe(
    map((state) => getShownId(state, 'organization')),
    filter((id) => id !== null),
    distinctUntilChanged(),
    switchMap((id) => {
      const watch = (name: 'lastAccessedProjects' | 'lastAccessedAssets') =>
        state$.pipe(
          map(({ userPrefs }) => userPrefs[name][id]),
          distinctUntilChanged(),
          map(withoutCurrent),
        )
      return combineLatest({
        latestProjects: watch('lastAccessedProjects'),
        latestAssets: watch('lastAccessedAssets'),
      })
    }),
    startWith({ latestProjects: [], latestAssets: [] }),
  )
