/*
 * Puts a search box above a scrolling `PeopleList` and offers the pair in two ways.
 * `PeopleSelectorView` takes its rows, mode and filter callback from the caller, as
 * `MemberSelector` does it. `PeopleSelectorList` wraps the same view in the containers of a redux
 * list, which supply them instead.
 */
import { clsx } from 'clsx'
import type { MouseEventHandler } from 'react'
import { FilterInput } from '~/core-components/searching/search-box'
import type { MessageKey } from '~/i18n/en'
import type { PeopleRow } from '~/personnel/people-order'
import { componentOptions, reduxList } from '~/personnel/store/people-selector-list'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import { PeopleList, type PeopleListProps } from './people-list'
import './people-selector.css'

const TYPING_PAUSE = 450
/**
 * Seen only where the list offers nobody, which takes both `useSelection` and `nullable`.
 */
const NOBODY: MessageKey = 'personnel.select.null.label'

/**
 * `useScroll` is left out because the view sets it itself, after the spread props, so that the
 * list scrolls under a header that stays.
 */
export type PeopleSelectorViewProps = Omit<PeopleListProps, 'useScroll'> & {
  /** The text that the list starts with. */
  filter?: string
  /**
   * Gets the text from the search box after the typing pause. `MemberSelector` passes its state
   * setter here; users of `PeopleSelectorList` need not pass anything.
   */
  onFilterChange(filter: string): void
  /** Anywhere in the list. */
  onClick?: MouseEventHandler
}

/** A list with its search box. */
export const PeopleSelectorView = ({
  className,
  filter,
  onClick,
  onFilterChange,
  nullLabel = NOBODY,
  useTypeHeaders = true,
  ...list
}: PeopleSelectorViewProps) => (
  // biome-ignore lint/a11y: the rows inside it are what can be pressed
  <div className={clsx('PeopleSelectorList', className)} onClick={onClick}>
    <header className="PeopleSelectorList__header">
      <FilterInput
        searchOnly
        initialFilter={filter}
        onChangeDebounce={TYPING_PAUSE}
        onFilterChange={onFilterChange}
      />
    </header>
    <PeopleList {...list} useScroll nullLabel={nullLabel} useTypeHeaders={useTypeHeaders} />
  </div>
)

/** Offers the people of an organization. */
export const PeopleSelectorList = Object.assign(
  ReduxListFilterStreamedContainer(
    ReduxListStreamedContainer(
      (props: PeopleSelectorViewProps & ListProps<PeopleRow>) => <PeopleSelectorView {...props} />,
      reduxList,
      componentOptions,
    ),
    reduxList,
    componentOptions,
  ),
  { displayName: 'PeopleSelectorList' },
)
