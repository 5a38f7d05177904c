import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { USER_TODO_LIST_NAME } from '~/todo-messages/names'
import type { TodoMessage } from '~/todo-messages/todo-message'

export type UserTodosState = ReduxObservableListState<TodoMessage>

export interface TodoMessagesState {
  [USER_TODO_LIST_NAME]: UserTodosState
}

declare module '~/state/root-state' {
  interface RootState {
    todoMessages: TodoMessagesState
  }
}

export const getState = ({ todoMessages }: RootState) => todoMessages
export const getUserTodoList = (rootState: RootState) => getState(rootState)[USER_TODO_LIST_NAME]
