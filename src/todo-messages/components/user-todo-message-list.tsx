import { hasPage } from '~/app/model/services/navigation-targets'
import type { DateHeaderItem } from '~/core-components/entry/dates'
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

interface TodoMessageListProps extends ListProps<Message | DateHeaderItem> {
  placeholder: string
  onClickItem: TodoMessageHandler
  onClickAction: TodoActionHandler
}

const TodoMessageList = ({ onClickItem, onClickAction, ...list }: TodoMessageListProps) => (
  <MonthList<Message>
    className="TodoMessageList"
    list={list.list}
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
    listTransform: groupByMonth<Message>(
      ({ date }) => date,
      ({ isSupported }) => isSupported !== false,
    ),
  }),
)
