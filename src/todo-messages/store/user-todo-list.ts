/*
 * Sets up the list of messages that await an answer: how records become rows, which rows are seen,
 * how they are sorted and what is sent back. Records from a page, from a sync change and from the
 * reply to an answer all pass through hydrateMessage, so they get their texts and tag in the same
 * way. It reads $translate from `dependencies`, which the injector fills, so the injector has to
 * run before the first record arrives.
 */
import { buildInjector } from '~/core-utilities/injector'
import { isRecord } from '~/core-utilities/is-record'
import { copyStorage } from '~/core-utilities/storage'
import { buildUserChannelSyncNotifier } from '~/domain/sync-notifiers'
import type { Services } from '~/platform/services'
import { makeActionCreators } from '~/state/action-creators'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { defaultParseList } from '~/state/lists/answers'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { ItemMap, ListItem } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { SYNC_MODEL_PATH } from '~/state/requests/sync-paths'
import { logger } from '~/todo-messages/logger'
import { translateMessages } from '~/todo-messages/message-texts'
import { USER_TODO_COLLECTION } from '~/todo-messages/names'
import type { TodoMessage } from '~/todo-messages/todo-message'
import { getUserTodoList } from './selectors'

/**
 * Empty until the injector has run. It is therefore read inside hydrateMessage and not when the
 * module loads.
 */
const dependencies = {} as Pick<Services, '$translate'>
export const injector = buildInjector(dependencies, ['$translate'])

/** The kinds that are shown, and what their rows call them. */
const TAG_NAMES = new Map([
  ['invite', 'invite'],
  ['invite_cancelled', 'invite'],
])

type Message = ListItem<TodoMessage>

/** A language that is ready later translates what came before it. */
function hydrateMessage(record: Message): Message {
  const { $translate } = dependencies
  const message = $translate.isReady()
    ? translateMessages(record, $translate, logger)
    : { ...record }
  // Both 'invite' and 'invite_cancelled' give the tag 'invite'. A type that is not in the map
  // stays in the list but is marked, and isVisible then hides it.
  const tagName = TAG_NAMES.get(message.type)
  return tagName ? { ...message, tagName } : { ...message, isSupported: false }
}

/**
 * The earlier date comes first. A message without a date counts as the largest safe integer and so
 * goes behind the dated ones: 1000 against no date gives a negative difference.
 */
const compareDates = (a: TodoMessage, b: TodoMessage) => {
  const [first, second] = [a, b].map(({ date }) =>
    date ? new Date(date).getTime() : Number.MAX_SAFE_INTEGER,
  ) as [number, number]
  return first - second
}

/**
 * The search looks at the translated text, not at its key.
 */
const matches = applyAutoFilter(['message'], 1)

const ownActions = makeActionCreators<{
  selectAction: { id: string; actionId: string }
  updateI18n: { list: ItemMap<TodoMessage> }
}>(getUserTodoList.prefix, [
  { name: 'selectAction', type: 'SELECT_ACTION' },
  { name: 'updateI18n', type: 'UPDATE_I18N' },
])

/** What the server wants the member to decide. */
export const userTodoList = new ReduxList<TodoMessage>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getUserTodoList,
  pageSize: 100,
  hasParentId: false,
  listPath: USER_TODO_COLLECTION,
  cacheOptions: { localForage: copyStorage, key: getUserTodoList.prefix },
  syncNotifier: buildUserChannelSyncNotifier('todo-messages', 'user-todo-messages syncNotifier'),
  parseList: (messages) => defaultParseList(messages.map(hydrateMessage)),
  // A change may hold no message for an id. That empty value is passed on as it is, since
  // hydrating it would fail.
  parseSyncList: (changes) =>
    Object.fromEntries(
      Object.entries(changes).map(([id, message]) => [id, message && hydrateMessage(message)]),
    ),
  useSyncUpdates: true,
  syncModelPath: `${USER_TODO_COLLECTION}/${SYNC_MODEL_PATH}`,
  // The texts and marks made here are kept out of the request.
  getSyncModelBody: ({ id, selectedAction }) => ({ id, selectedAction }),
  syncModelActionsTypes: [ownActions.selectAction.TYPE],
  // A reply without a model leaves the held message, with the words of the chosen answer.
  syncModel: (held, { model }) => (model ? hydrateMessage(model) : held),
  useAutoFilter: true,
  // The record check comes first, as the fields are read after it. A message without isSupported
  // counts as supported; just an explicit false hides it.
  isVisible: (message, { filter }) =>
    isRecord(message) && message.isSupported !== false && matches(message, filter),
  useSortOptions: true,
  defaultSortOptions: { currentMethod: 'descending', property: 'date' },
  // Sorts the given array in place and returns that same array.
  applySortOptions: (messages) => messages.sort(compareDates),
  logger,
})

/**
 * Own actions are spread last and would win over a list action of the same name.
 */
export const userTodoActions = { ...userTodoList.actions, ...ownActions }
