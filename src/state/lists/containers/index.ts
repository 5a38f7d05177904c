import { type ComponentType, createElement } from 'react'
import { combineLatest, map, type Observable } from 'rxjs'
import { fuse, type PropStream } from '~/state/components/fuse'
import { ViewMode } from '~/state/enums'
import type { ReduxList } from '~/state/lists/redux-list'
import { fillAbsent } from '~/state/syncing/options'
import {
  applyDefaultReduxListComponentOptions,
  type ReduxListComponentOptions,
} from './component-options'
import { createReduxList, type ListProps } from './create-redux-list'
import type { FilterModalOptions } from './filter-modal-options'
import {
  buildFilterHandlers,
  buildFilterModalOptions$,
  type FilterProps,
} from './filtered-redux-list'
import { HiddenRowsContext } from './hidden-rows-context'
import type { ListContainerProps } from './list-life'
import { RetryLoadContext } from './retry-context'

/** A view may say with what it starts, above all whether its list does so by itself. */
type View<Props> = ComponentType<Props> & { defaultProps?: Partial<Props> & { init?: boolean } }

/** What is left for the parent to give once the container gives the rest. */
type Given<Props, Supplied, FilterOptions> = Omit<Props, keyof Supplied | 'init'> &
  ListContainerProps<FilterOptions>

export const listDefaultProps = { mode: ViewMode.LOADING, list: [], init: true }

/**
 * Supplies a view with its list, and runs the list while the view is mounted. The container takes
 * `parentId`, and `init` when the list has to wait.
 */
export function ReduxListStreamedContainer<Item, Row, FilterOptions, Props extends ListProps<Row>>(
  ListView: View<Props>,
  reduxList: ReduxList<Item, FilterOptions>,
  options: ReduxListComponentOptions<
    Item,
    Row,
    FilterOptions
  > = applyDefaultReduxListComponentOptions(reduxList.options),
) {
  type Own = Given<Props, ListProps<Row>, FilterOptions>
  const defaults = { ...listDefaultProps, ...ListView.defaultProps }
  const supply: PropStream<Own, Props> = (state$, dispatch) => (given$) => {
    const props$ = given$.pipe(map((given) => fillAbsent(given, defaults)))
    const { listProps$, ...handlers } = createReduxList(
      reduxList,
      options,
      state$,
      dispatch,
      props$,
    )
    return combineLatest([props$, listProps$]).pipe(
      map(([props, list]) => ({ ...props, ...list, ...handlers }) as unknown as Props),
    )
  }
  const Face = (props: Props) =>
    createElement(
      RetryLoadContext,
      { value: props.onRetryLoad },
      createElement(
        HiddenRowsContext,
        { value: props.hasHiddenRows },
        createElement(ListView, props),
      ),
    )
  return Object.assign(fuse(supply)(Face), { displayName: 'ReduxListStreamedContainer' })
}

/** What a filter view gets besides the handlers. */
interface FilterDialogProps<FilterOptions> extends FilterProps<FilterOptions> {
  /** There is a free-text filter only. */
  searchOnly: boolean
  filterModalOptions: ReturnType<FilterModalOptions<FilterOptions>['getOptions']> | null
}

/** Supplies a filter input, or a list view that shows one, with a list's filter. */
export function ReduxListFilterStreamedContainer<
  Item,
  Row,
  FilterOptions,
  Props extends Partial<FilterDialogProps<FilterOptions>>,
>(
  FilterView: ComponentType<Props>,
  reduxList: ReduxList<Item, FilterOptions>,
  options: ReduxListComponentOptions<
    Item,
    Row,
    FilterOptions
  > = applyDefaultReduxListComponentOptions(reduxList.options),
) {
  type Own = Given<Props, FilterDialogProps<FilterOptions>, FilterOptions>
  const { searchOnly } = options
  const supply: PropStream<Own, Props> = (state$, dispatch) => (props$: Observable<Own>) => {
    const handlers = buildFilterHandlers(reduxList, state$, dispatch, props$)
    return combineLatest([
      props$,
      buildFilterModalOptions$(state$, options, reduxList.options),
    ]).pipe(
      map(
        ([props, filterModalOptions]) =>
          ({ ...props, searchOnly, filterModalOptions, ...handlers }) as unknown as Props,
      ),
    )
  }
  return Object.assign(fuse(supply)(FilterView), {
    displayName: 'ReduxListFilterStreamedContainer',
  })
}
