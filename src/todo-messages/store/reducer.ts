/*
 * Reduces the to-do list in two steps: the own cases for choosing, translating and restoring run
 * first, then the general list reducer gets their result with the same action. Choosing and
 * restoring write the sync status both to the message and to `updates`, and the two must agree.
 */
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { getSyncStatus, SyncStatus } from '~/state/enums'
import type { ItemMap, Updates } from '~/state/lists/list-state'
import { loadStoredState } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { actionIsSelected, type TodoMessage } from '~/todo-messages/todo-message'
import type { UserTodosState } from './selectors'
import { userTodoActions, userTodoList } from './user-todo-list'

const { initialState, reducer, updatesReducer } = userTodoList.reducers

/**
 * Shows the answer before the server knows of it. An unknown message or action, or a message that
 * has its answer already, gives back the same state object, so a second click changes nothing.
 */
function choose(
  state: UserTodosState,
  { id, actionId }: { id: string; actionId: string },
): UserTodosState {
  const { list, updates = {} } = state
  const message = list[id]
  const action = message?.actions?.[actionId]
  if (!message || !action || actionIsSelected(message)) {
    console.warn('selectActionReducer missing item')
    return state
  }
  // PENDING for a message that has no update yet.
  const syncStatus = getSyncStatus(updates[id])
  // An 'ok' keeps its words and marks the row as going; another answer swaps the text for its
  // selectedMessage.
  const answered = action.type === 'ok' ? { isDeleting: true } : { message: action.selectedMessage }
  return {
    ...state,
    list: { ...list, [id]: { ...message, ...answered, selectedAction: actionId, syncStatus } },
    updates: updatesReducer(updates, id, syncStatus),
  }
}

/** What was chosen since the texts were made stands. */
function translate(state: UserTodosState, translated: { list: ItemMap<TodoMessage> }) {
  // Starts from the present list: a message that came after the translation was made stays, and
  // one that has gone since is not brought back.
  const list = { ...state.list }
  for (const [id, held] of Object.entries(state.list)) {
    const message = translated.list[id]
    if (!message) continue
    // Say the texts were made while nothing was selected and 'accept' was chosen since: the new
    // text is still the question, so the held one stays.
    const isOlder = message.selectedAction !== held.selectedAction
    const { selectedAction, syncStatus } = held
    list[id] = {
      ...message,
      ...('selectedAction' in held && { selectedAction }),
      ...('syncStatus' in held && { syncStatus }),
      ...(isOlder && { message: held.message }),
    }
  }
  return { ...state, list }
}

/** Of the last run only the answers count that the server has not heard. */
function load(state: UserTodosState, stored: object): UserTodosState {
  const { list = {}, updates = {} } =
    (stored as Partial<RootState>).todoMessages?.userTodos ?? ({} as Partial<UserTodosState>)
  const syncStatus = SyncStatus.PENDING
  // An update whose message is not in the stored list is dropped, as there would be nothing to
  // show or send.
  const unsent = Object.keys(updates).flatMap((id) => {
    const message = list[id]
    return message ? [[id, { ...message, syncStatus }] as const] : []
  })
  if (unsent.length === 0) return state
  // Whatever status was stored, even one in progress, the answer waits anew.
  const waiting: Updates = Object.fromEntries(unsent.map(([id]) => [id, { status: syncStatus }]))
  return {
    ...state,
    list: { ...state.list, ...Object.fromEntries(unsent) },
    updates: { ...state.updates, ...waiting },
  }
}

const reduceOwn = reduceCases<UserTodosState>([
  on(userTodoActions.selectAction, choose),
  on(userTodoActions.updateI18n, translate),
  on(loadStoredState, load),
])

export const userTodos = (state: UserTodosState = initialState, action: ReduxAction) =>
  reducer(reduceOwn(state, action), action)
