/*
 * Keeps the messages of the open channel and how far the member has read them. ReduxList does the
 * loading, syncing and caching; chatMessages wraps its reducer to empty the list before a sync
 * that would leave a gap, and to guard the read count when the device's copy arrives. Beside the
 * list's own epics, one adds what the outbox has got stored and another follows the read count
 * from initList to destroyList.
 */
import { catchError, distinctUntilChanged, EMPTY, map, switchMap, takeUntil } from 'rxjs'
import type { ChatMessage } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS, CONVERSATION_COLLECTION } from '~/comments/names'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { keepCopies } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { buildLiveSyncNotifier } from '~/domain/sync-notifiers'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { injectEpic } from '~/state/epics/epic'
import { nearestPage } from '~/state/lists/etag-pages'
import type { ReduxObservableActionMeta } from '~/state/lists/list-actions'
import type { ItemChanges } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { chatStorage } from './chat-storage'
import { messageStored } from './outbox'
import { type ChatMessagesState, getChatMessages } from './selectors'

/** The messages of the open channel, the oldest first. */
export const reduxList = new ReduxList<ChatMessage>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getChatMessages,
  initialState: { isLoadingReadCount: true, readCount: null },
  pageSize: 20,
  hasParentId: true,
  listPath: (channel) => `${CHAT_CHANNELS}/${channel}/messages`,
  syncNotifier: buildLiveSyncNotifier(
    CONVERSATION_COLLECTION,
    'messages',
    'chat-messages syncNotifier',
  ),
  syncNotifierThrottle: 300,
  cacheOptions: keepCopies(getChatMessages.prefix, chatStorage),
  applySortOptions: (messages) => messages.sort((a, b) => a.date - b.date),
  logger,
})

/**
 * The meta names the channel, by which chatMessages tells a late count for a channel that was left
 * from one for the open channel.
 */
export const updateReadCount = makeActionCreator<
  { readCount: number | null },
  ReduxObservableActionMeta
>(getChatMessages.prefix, 'UPDATE_READ_COUNT')

const isOfThisChannel = ({ parentId }: ChatMessagesState, { meta }: ReduxAction) =>
  (meta as ReduxObservableActionMeta | undefined)?.parentId === parentId

/** Whether so much is new that none of it is next to what is held. */
const leavesGap = ({ list }: ChatMessagesState, changes: ItemChanges<ChatMessage>) => {
  const { pageSize, syncPageSize } = reduxList.options
  const size = Object.keys(list).length
  // A message already held that has changed is no news, nor is an id that comes without a value.
  const news = Object.keys(changes).filter((id) => changes[id] && !list[id])
  // An empty list can have no gap. With 20 held, 19 new ones stay below the page of 20 and are
  // added; 20 reach it, and then the oldest of them may not adjoin the newest one held.
  return size > 0 && news.length >= nearestPage(size, pageSize, syncPageSize)
}

/** After a long absence the messages go on from the newest: what lies between comes by scrolling. */
const withoutGap = (state: ChatMessagesState, action: ReduxAction): ChatMessagesState =>
  action.type === reduxList.actions.syncListSuccess.TYPE &&
  isOfThisChannel(state, action) &&
  leavesGap(state, (action.payload as { list: ItemChanges<ChatMessage> }).list)
    ? { ...state, list: {} }
    : state

export const chatMessages = (
  state: ChatMessagesState | undefined,
  action: ReduxAction,
): ChatMessagesState => {
  // A count for another channel does not enter here and goes on to the list's reducer like any
  // other action.
  if (state && action.type === updateReadCount.TYPE && isOfThisChannel(state, action)) {
    const { readCount } = action.payload as { readCount: number | null }
    return { ...state, readCount, isLoadingReadCount: false }
  }
  // The list has to be emptied before the reducer merges the news in: afterwards, old and new
  // could no longer be told apart.
  const next = reduxList.reducers.reducer(
    state && withoutGap(state, action),
    action,
  ) as ChatMessagesState
  if (!state || action.type !== reduxList.actions.hydrateList.TYPE) return next
  // What has been read is known better by now than when the device kept the messages.
  const { readCount, isLoadingReadCount } = state
  return { ...next, readCount, isLoadingReadCount }
}

/** What the member has written shows as soon as the server has it. */
const showStored = injectEpic([], (action$) =>
  action$.pipe(
    ofType(messageStored),
    map(({ payload: { sent, model } }) =>
      reduxList.actions.loadSuccess({ list: { [model.id]: model } }, { parentId: sent.channel }),
    ),
    catchError(epicErrorHandler(logger, 'showStored')),
  ),
)

/** Follows how much of the open channel the member has read. */
const watchReadCount = injectEpic(['UserDomain'], (action$, _store, services) =>
  action$.pipe(
    ofType(reduxList.actions.initList),
    switchMap(({ payload: { parentId } }) => {
      const userId = getSignedInUserId()
      // By now switchMap has already ended the watch on the channel before, so nothing of it runs
      // on.
      if (!userId || !parentId) return EMPTY
      // The inner catchError ends the watch for this channel alone; the next initList starts a new
      // one.
      return services.UserDomain.getCommentzReadCountRef(userId, parentId)
        .observe('value')
        .pipe(
          map((snapshot) => snapshot.val() as number | null),
          distinctUntilChanged(),
          map((readCount) => updateReadCount({ readCount }, { parentId })),
          catchError((err) => {
            logger.warn({ err }, 'It is not known what has been read')
            return EMPTY
          }),
          takeUntil(action$.pipe(ofType(reduxList.actions.destroyList))),
        )
    }),
    catchError(epicErrorHandler(logger, 'watchReadCount')),
  ),
)

export const messagesEpics = [...reduxList.epics.epics, showStored, watchReadCount]
