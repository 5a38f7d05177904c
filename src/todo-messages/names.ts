/**
 * Holds the list's request path and its key in the state.
 */
export const USER_TODO_COLLECTION = 'user-todo-messages'
export const USER_TODO_LIST_NAME = 'userTodos'
