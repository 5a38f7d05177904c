/*
 * Builds a complete list page from a description of its list, its parent record and its handlers.
 * The supply function watches the current organization or project and turns it into props, which
 * fuse hands to the list container around ChoiceScreenView. Presses of the options button take a
 * side path through a subject and end in the parent's context menu. The view places the filter,
 * heading and buttons in the shared layout and leaves the rows to renderList.
 */
import type { ComponentType, MouseEvent, ReactNode } from 'react'
import { debounceTime, ignoreElements, map, merge, Subject, tap, withLatestFrom } from 'rxjs'
import { stateGoBack } from '~/app/navigation/router-actions'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import type { ReduxAction } from '~/state/action'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import type { ReduxList } from '~/state/lists/redux-list'
import { AppNavigationLayout } from './app-navigation-layout'
import { watchCurrent } from './current-record'

/** In ms: a burst of presses opens one menu. */
const PRESS_PAUSE = 300

type Dispatch = (action: ReduxAction) => unknown
type ParentName = 'organization' | 'project'

interface ChoiceScreen<Item, FilterOptions, Handlers> {
  reduxList: ReduxList<Item, FilterOptions>
  componentOptions: ReduxListComponentOptions<Item, ListItem<Item>, FilterOptions>
  /** Whose items they are: what is current. */
  parent: ParentName
  /** The page where the parent is chosen. */
  parentList: string
  title: MessageKey
  description: MessageKey
  buildHandlers(dispatch: Dispatch): Handlers
  buildOptions(dispatch: Dispatch): {
    onItemShowOptions(event: unknown, parent: { id: string } | null): void
  }
  /**
   * The parent's id is null as long as nothing is current, so an implementation has to cope with
   * that.
   */
  renderList(
    list: ListProps<ListItem<Item>>,
    handlers: Handlers,
    parentId: string | null,
  ): ReactNode
  /** Beside the options of the parent. */
  renderButtons?(): ReactNode
}

interface ScreenProps<Item, Handlers>
  extends Pick<
    ChoiceScreen<Item, never, Handlers>,
    'title' | 'description' | 'renderList' | 'renderButtons'
  > {
  Filter: ComponentType<{ parentId: string | null }>
  parentId: string | null
  parentName?: string | null
  /**
   * True once a parent is current; until then the list has no id to belong to.
   */
  init: boolean
  handlers: Handlers
  onClickBack(): void
  onClickOptions(event: MouseEvent): void
}

/**
 * What the view doesn't name itself is gathered in list and passed whole to renderList, so list
 * and mode reach the rows that way.
 */
const ChoiceScreenView = <Item, Handlers>({
  title,
  description,
  renderList,
  renderButtons,
  Filter,
  parentId,
  parentName,
  handlers,
  onClickBack,
  onClickOptions,
  ...list
}: ScreenProps<Item, Handlers> & ListProps<ListItem<Item>>) => (
  <AppNavigationLayout
    showBack
    onClickBack={onClickBack}
    headerLabelContent={
      <span>
        {parentName && `${parentName} / `}
        <I18nMessage message={title} />
      </span>
    }
    headerDescriptionContent={<I18nMessage message={description} />}
    filterComponent={<Filter parentId={parentId} />}
    viewHeaderContent={
      <>
        {renderButtons?.()}
        <OptionsButton onClick={onClickOptions} />
      </>
    }
    mode={list.mode}
    onLoadMore={list.onLoadMore}
  >
    {renderList(list, handlers, parentId)}
  </AppNavigationLayout>
)

/** A page on which a member chooses among what belongs to the current organization or project. */
export function buildChoiceScreen<Item, FilterOptions, Handlers>({
  reduxList,
  componentOptions,
  parent,
  parentList,
  buildHandlers,
  buildOptions,
  ...face
}: ChoiceScreen<Item, FilterOptions, Handlers>) {
  // Made once per screen, outside the view. A component type created during rendering would be a
  // new one each time, and React would remount the filter and drop its local state.
  const Filter = ReduxListFilterStreamedContainer(
    FilterInput<FilterOptions>,
    reduxList,
    componentOptions,
  )
  const supply: PropStream<object, ScreenProps<Item, Handlers>> = (state$, dispatch) => {
    const handlers = buildHandlers(dispatch)
    const { onItemShowOptions } = buildOptions(dispatch)
    const presses$ = new Subject<MouseEvent>()
    // These props are made once and spread into each later value, so the handlers keep their
    // identity when the parent changes.
    const fixed = {
      ...face,
      Filter,
      handlers,
      onClickOptions: (event: MouseEvent) => presses$.next(event),
      onClickBack: () => void dispatch(stateGoBack({ state: parentList })),
    }
    return () => {
      const parent$ = watchCurrent(state$, parent)
      // Each press is paired with the parent current at that moment, and the pause then lets only
      // the last pair through: presses at 0, 100 and 250 ms open one menu at 550 ms, for the
      // parent of the third press. Since ignoreElements drops the values, this stream never emits
      // props.
      const menus$ = presses$.pipe(
        withLatestFrom(parent$),
        debounceTime(PRESS_PAUSE),
        tap(([event, current]) => onItemShowOptions(event, current)),
        ignoreElements(),
      )
      // With no parent the id is null and the name undefined, so the heading shows the title
      // alone. A parent named Harbour puts "Harbour / " before it.
      const props$ = parent$.pipe(
        map((current) => ({
          ...fixed,
          parentId: current?.id ?? null,
          parentName: current?.name,
          init: current !== null,
        })),
      )
      // The menu stream is merged in only to be subscribed to: without a subscription its tap
      // would never run. It also ends together with the props when the subscription is dropped.
      return merge(menus$, props$)
    }
  }
  return fuse(supply)(
    ReduxListStreamedContainer(ChoiceScreenView<Item, Handlers>, reduxList, componentOptions),
  )
}
