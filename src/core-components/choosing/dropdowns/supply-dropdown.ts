/*
 * Joins a form field's props with those of a list dropdown. The state and the field's props
 * together yield a parent id, which drives the list, and the list's props are then laid over the
 * field's own, winning where names clash.
 */
import { combineLatest, distinctUntilChanged, filter, map } from 'rxjs'
import type { PropStream } from '~/state/components/fuse'
import type { RootState } from '~/state/root-state'
import {
  createReduxDropdownList,
  type ReduxDropdownListConfig,
  type ReduxDropdownListProps,
} from './create-redux-dropdown-list'

type Given = 'getParentId' | 'state$' | 'dispatch' | 'props$'

/** Supplies a form's field with the list of whatever the state or the field itself names as its parent. */
export const supplyDropdown =
  <Props extends object, Item, Row, FilterOptions, Name extends string>({
    getParentId,
    ...list
  }: Omit<ReduxDropdownListConfig<Item, Row, FilterOptions, { parentId: string }, Name>, Given> & {
    getParentId(state: RootState, props: Props): string | null | undefined
  }): PropStream<Props, Props & Record<Name, ReduxDropdownListProps<Row>>> =>
  (state$, dispatch) =>
  (props$) => {
    // A null or undefined id is dropped, so the list keeps its last parent: p1, p1, null, p2
    // passes on p1, p2. Ids are compared before they are wrapped, as two fresh objects would never
    // be equal.
    const parent$ = combineLatest([state$, props$]).pipe(
      map(([state, props]) => getParentId(state, props)),
      filter((parentId) => typeof parentId === 'string'),
      distinctUntilChanged(),
      map((parentId) => ({ parentId })),
    )
    const { dropdownProps$ } = createReduxDropdownList({
      ...list,
      getParentId: ({ parentId }) => parentId,
      state$,
      dispatch,
      props$: parent$,
    })
    return combineLatest([props$, dropdownProps$]).pipe(
      map(([props, dropdown]) => ({ ...props, ...dropdown })),
    )
  }
