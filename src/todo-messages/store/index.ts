/*
 * Joins the reducer, the list's own epics and two further epics into one slice, and passes on the
 * injector that supplies $translate.
 */
import { defineSlice, ownPart } from '~/state/define-slice'
import { onLanguageChange, onRefusal } from './epics'
import { userTodos } from './reducer'
import { getUserTodoList } from './selectors'
import { userTodoList } from './user-todo-list'

export { injector } from './user-todo-list'

export const todoMessagesSlice = defineSlice('todoMessages', [
  ownPart(getUserTodoList, userTodos),
  ...userTodoList.epics.epics,
  onLanguageChange,
  onRefusal,
])
