/*
 * Shows pins as rows grouped by month, and makes from one view the two lists of the home. The
 * containers bind that view to a list of the store and its options; the translated texts come in
 * as props, are narrowed to those a row knows, and go to every row.
 */
import type { DateHeaderItem } from '~/core-components/entry/dates'
import { MonthList } from '~/core-components/lists/month-list'
import { getMessagesFromProps, I18nComponent } from '~/core-utilities/i18n'
import type { PinRecord } from '~/priorities/pin-record'
import { autoList, pinnedList } from '~/priorities/store/lists'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { autoListOptions, pinnedListOptions } from './pin-list-options'
import { type PinHandler, UserPin } from './user-pin'

/**
 * The list mixes pins with the date headers that the grouping puts in, but renderItem is typed for
 * pins alone.
 */
type Row = ListItem<PinRecord> | DateHeaderItem
type RowTexts = Partial<Record<(typeof UserPin.messageProps)[number], string>>

interface UserPinListProps extends ListProps<Row>, RowTexts {
  placeholder: string
  onClickItem: PinHandler
  onItemContextMenu: PinHandler
}

const BaseUserPinList = ({
  list,
  mode,
  hasMore,
  onLoadMore,
  placeholder,
  onClickItem,
  onItemContextMenu,
  ...texts
}: UserPinListProps) => {
  // The rest props may hold more than texts for the rows, so they are picked by name. They are
  // spread on the row as single props: UserPin is memoized and compares them one by one, where a
  // new object on each render would redraw every row.
  const rowTexts = getMessagesFromProps(texts, UserPin.messageProps)
  return (
    <MonthList<ListItem<PinRecord>>
      className="UserPinList"
      list={list}
      mode={mode}
      hasMore={hasMore}
      onLoadMore={onLoadMore}
      placeholder={placeholder}
      renderItem={(pin) => (
        <UserPin
          key={pin.id}
          model={pin}
          onClick={onClickItem}
          onContextMenu={onItemContextMenu}
          {...rowTexts}
        />
      )}
    />
  )
}

/**
 * Translation wraps the list and not the row, and both containers below share the result.
 */
const UserPinList = I18nComponent(BaseUserPinList, UserPin.messages)

/** What the member has pinned. */
export const PinnedUserPinList = ReduxListStreamedContainer(
  UserPinList,
  pinnedList,
  pinnedListOptions,
)

/** What the server put among the member's priorities. */
export const AutoUserPinList = ReduxListStreamedContainer(UserPinList, autoList, autoListOptions)
