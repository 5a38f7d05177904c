import { combineSlices } from '~/state/slices'
import { USER_TODO_LIST_NAME } from '~/todo-messages/names'
import { onLanguageChange, onRefusal } from './epics'
import { userTodos } from './reducer'
import type { TodoMessagesState } from './selectors'
import { userTodoList } from './user-todo-list'

export { injector } from './user-todo-list'

export const todoMessages = combineSlices<TodoMessagesState>({ [USER_TODO_LIST_NAME]: userTodos })

export const epics = [...userTodoList.epics.epics, onLanguageChange, onRefusal]
