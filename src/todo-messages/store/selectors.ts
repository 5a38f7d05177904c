/*
 * Types the slice and gives access to it. The root state is extended here by declaration merging,
 * and the list selector also carries the `prefix` that names the list's actions and its cache
 * entry.
 */
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import { USER_TODO_LIST_NAME } from '~/todo-messages/names'
import type { TodoMessage } from '~/todo-messages/todo-message'

export type UserTodosState = ReduxObservableListState<TodoMessage>

declare module '~/state/root-state' {
  interface RootState {
    todoMessages: { [USER_TODO_LIST_NAME]: UserTodosState }
  }
}

export const getState = ({ todoMessages }: RootState) => todoMessages
export const getUserTodoList = partsOf(getState)<UserTodosState>(USER_TODO_LIST_NAME)
