/*
 * Shows the member's to-do messages grouped by month. The container connects the plain list
 * component to userTodoList; the component filters the messages by place, groups what is left and
 * renders each one as an item. Clicks are handed up to the host.
 */
import { hasPage } from '~/app/model/services/navigation-targets'
import { groupByMonth, MonthList } from '~/core-components/lists/month-list'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { userTodoList } from '~/todo-messages/store/user-todo-list'
import type { TodoMessage } from '~/todo-messages/todo-message'
import {
  type TodoActionHandler,
  type TodoMessageHandler,
  TodoMessageItem,
} from './todo-message-item'

type Message = ListItem<TodoMessage>

/**
 * The host adds these to the usual list props.
 */
interface TodoMessageListProps extends ListProps<Message> {
  /** The ids of those that have a place, unless all have. */
  placed: readonly string[] | null
  placeholder: string
  /**
   * Reaches only the items whose target has a page; the others get no click handler.
   */
  onClickItem: TodoMessageHandler
  onClickAction: TodoActionHandler
}

/**
 * Only an explicit false counts as unsupported, so a message without the flag is treated as
 * supported.
 */
const groupMessages = groupByMonth<Message>(
  ({ date }) => date,
  ({ isSupported }) => isSupported !== false,
)

/**
 * With placed null the lookup gives undefined and each message is kept; an empty array keeps none.
 * Filtering comes before grouping, so months are built only from messages that are shown.
 */
const TodoMessageList = ({ placed, onClickItem, onClickAction, ...list }: TodoMessageListProps) => (
  <MonthList<Message>
    className="TodoMessageList"
    list={groupMessages(list.list.filter(({ id }) => placed?.includes(id) ?? true))}
    mode={list.mode}
    hasMore={list.hasMore}
    onLoadMore={list.onLoadMore}
    placeholder={list.placeholder}
    renderItem={(message) => (
      <TodoMessageItem
        key={message.id}
        model={message}
        onClick={hasPage(message.target) ? onClickItem : undefined}
        onClickAction={onClickAction}
      />
    )}
  />
)

/** What the member has to decide. */
export const UserTodoMessageList = ReduxListStreamedContainer(
  TodoMessageList,
  userTodoList,
  applyDefaultReduxListComponentOptions(userTodoList.options, {
    excludeFilterModalOptions: true,
  }),
)
