/*
 * Joins a store list to a dropdown as a stream of ready properties. The owner's properties and an
 * opened flag are merged into container properties, which feed both the filtered list and the
 * action sent on focus. The list's output is then turned into options and put under the chosen
 * property name. Nothing flows until the returned stream is subscribed to and `props$` has given a
 * value.
 */
import { combineLatest, map, type Observable } from 'rxjs'
import { createToggleOnceState } from '~/core-components/helpers'
import type { ReduxAction } from '~/state/action'
import type { ViewMode } from '~/state/enums'
import type { ReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { createFilteredReduxList } from '~/state/lists/containers/filtered-redux-list'
import { buildHandler } from '~/state/lists/containers/list-life'
import type { FilterData } from '~/state/lists/list-state'
import type { ReduxList } from '~/state/lists/redux-list'
import type { RootState } from '~/state/root-state'
import type { Option } from './option'

/** What a store list gives to a dropdown. */
export interface ReduxDropdownListProps<Row> {
  options: Option<Row>[]
  mode: ViewMode
  /** Of the whole list, also while it is filtered. */
  total: number
  /**
   * Meant for each opening: the first call starts the list, and every call empties the filter
   * text.
   */
  onFocus(): void
  onFilterChange(filter: string): void
  onLoadMore(): void
  onRetryLoad(): void
  getLabel(record: Row): string
}

export interface ReduxDropdownListConfig<Item, Row, FilterOptions, Props, Name extends string> {
  /** The property that the dropdown's own properties come in. */
  listProp: Name
  /**
   * When left out, the list has no parent and its actions carry an undefined parentId.
   */
  getParentId?(props: Props): string | null | undefined
  getLabel(record: Row): string
  reduxList: ReduxList<Item, FilterOptions>
  options: ReduxListComponentOptions<Item, Row, FilterOptions>
  state$: Observable<RootState>
  dispatch(action: ReduxAction): unknown
  props$: Observable<Props>
  /** The list starts with them, and keeps them when its filter text is cleared. */
  baseFilterData?: FilterData<FilterOptions>
}

/** Supplies a dropdown from a store list. Nothing is asked of the server before the first press. */
export function createReduxDropdownList<
  Item,
  Row,
  FilterOptions,
  Props extends object,
  Name extends string,
>({
  listProp,
  getParentId = () => undefined,
  getLabel,
  reduxList,
  options,
  state$,
  dispatch,
  props$,
  baseFilterData = {},
}: ReduxDropdownListConfig<Item, Row, FilterOptions, Props, Name>) {
  const opened = createToggleOnceState(props$)
  // `init` and `parentId` come last, so base filter data cannot override them. Only an explicit
  // `init: false` from the owner holds the list back after a press: a missing or undefined `init`
  // lets it start.
  const containerProps$ = combineLatest([props$, opened.stream]).pipe(
    map(([props, isOpened]) => ({
      ...baseFilterData,
      init: isOpened && !('init' in props && props.init === false),
      parentId: getParentId(props),
    })),
  )
  const { listProps$, onFilterChange, onLoadMore, onRetryLoad } = createFilteredReduxList(
    reduxList,
    options,
    state$,
    dispatch,
    containerProps$,
  )
  // Shares the container properties with the list, so the filter is cleared under the parent that
  // the list was started with.
  const act = buildHandler(reduxList, { state$, dispatch }, containerProps$)

  // Opening comes first: it lets the list start before the filter action reaches it. `filter` is
  // written last, so the text is emptied even if the base data brings one.
  const onFocus = () => {
    opened.handler()
    act(({ parentId }) =>
      reduxList.actions.applyFilter({ ...baseFilterData, filter: '' }, { parentId }),
    )
  }
  // Built once, outside the stream, so the dropdown gets the same functions with each new value.
  const handlers = { onFocus, onFilterChange, onLoadMore, onRetryLoad, getLabel }

  return {
    dropdownProps$: listProps$.pipe(
      map(({ list, mode, total }) => {
        // Each option keeps its whole record as its value: a row named Ann becomes an option
        // labelled Ann that still holds the row.
        const rows = list.map((value) => ({ value, label: getLabel(value) }))
        const props: ReduxDropdownListProps<Row> = { options: rows, mode, total, ...handlers }
        return { [listProp]: props } as Record<Name, ReduxDropdownListProps<Row>>
      }),
    ),
  }
}
