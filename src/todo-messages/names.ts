export const USER_TODO_COLLECTION = 'user-todo-messages'
export const USER_TODO_LIST_NAME = 'userTodos'
export const USER_TODO_LIST_PREFIX = `@@${USER_TODO_LIST_NAME}`
