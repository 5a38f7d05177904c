import {
  distinctUntilChanged,
  EMPTY,
  finalize,
  ignoreElements,
  type Observable,
  of,
  switchMap,
  take,
  tap,
} from 'rxjs'
import { buildInit$ } from '~/core-utilities/streams/filters'
import type { ReduxAction } from '~/state/action'
import { type FilterSettings, getFilterDataFromListState } from '~/state/lists/filter-data'
import type { InitListPayload } from '~/state/lists/list-actions'
import type { FilterData } from '~/state/lists/list-state'
import type { ReduxList } from '~/state/lists/redux-list'
import type { RootState } from '~/state/root-state'
import { replaceObserved, SETTLE_TIME } from '~/state/syncing/replace-observed'

/** What the containers read of their own properties. */
export interface ListContainerProps<FilterOptions = object> extends FilterData<FilterOptions> {
  /** The list may start. */
  init?: boolean
  parentId?: string | null
}

export function getInitActionPayload<FilterOptions>(
  settings: FilterSettings<FilterOptions>,
  { useInitFilter }: { useInitFilter: boolean },
  props: ListContainerProps<FilterOptions>,
): InitListPayload<FilterOptions> {
  const filterData = useInitFilter ? getFilterDataFromListState(settings, props) : {}
  const given = Object.entries(filterData).filter(([part]) => part in props)
  return { parentId: props.parentId ?? undefined, ...Object.fromEntries(given) }
}

/**
 * Starts the list once its container may, moves it on when the parent changes, and ends it when the
 * container goes away.
 */
export const keepListAlive = <Item, FilterOptions>(
  { actions, options }: ReduxList<Item, FilterOptions>,
  settings: { useInitFilter: boolean },
  state$: Observable<RootState>,
  dispatch: (action: ReduxAction) => unknown,
  props$: Observable<ListContainerProps<FilterOptions>>,
): Observable<never> => {
  const startFor = (props: ListContainerProps<FilterOptions>) => {
    if (!options.hasParentId) return of(actions.initList())
    return state$.pipe(
      take(1),
      switchMap((rootState) => {
        const { init, parentId } = options.getState(rootState)
        if (init && parentId === props.parentId) return EMPTY
        return replaceObserved({
          destroy: init ? actions.destroyList({}, { parentId }) : null,
          init: actions.initList(getInitActionPayload(options, settings, props)),
          delay: SETTLE_TIME,
        })
      }),
    )
  }

  return buildInit$(props$).pipe(
    switchMap(() => {
      let parentId: string | null | undefined
      return props$.pipe(
        tap((props) => {
          parentId = props.parentId
        }),
        distinctUntilChanged((a, b) => !options.hasParentId || a.parentId === b.parentId),
        switchMap(startFor),
        tap(dispatch),
        finalize(() => dispatch(actions.destroyList({}, { parentId }))),
      )
    }),
    ignoreElements(),
  )
}
