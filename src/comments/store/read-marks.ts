import {
  catchError,
  concatMap,
  EMPTY,
  filter,
  from,
  map,
  mergeMap,
  of,
  take,
  takeUntil,
  timer,
} from 'rxjs'
import { readCounts } from '~/comments/comment-counts'
import { buildLogger } from '~/comments/logger'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { defineAction, ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { messageStored } from './outbox'

const logger = buildLogger('epics')

const PREFIX = '@@chatChannels'

/** So many messages of a channel the member has read. */
export const markCommentsRead = defineAction(
  `${PREFIX}/MARK_READ`,
  (id: string | null, count: number) => ({ id, count }),
)
export const markCommentsReadSuccess = defineAction(
  `${PREFIX}/MARK_READ_SUCCESS`,
  (id: string) => ({
    id,
  }),
)
export const markCommentsReadError = defineAction(
  `${PREFIX}/MARK_READ_ERROR`,
  (id: unknown, err: unknown) => ({ id, err }),
)

/** Offline a write settles only when the network is back, and holds up none that follows. */
export const onMarkCommentsRead = injectEpic(['UserDomain'], (action$, _store, services) => {
  let latest = ''
  return action$.pipe(
    ofType(markCommentsRead),
    mergeMap(({ payload: { id, count } }) => {
      const userId = getSignedInUserId()
      if (!userId || !id || !Number.isFinite(count))
        return of(markCommentsReadError(id, new Error('required a number and a conversation ID')))
      const mark = `${userId} ${id} ${count}`
      if (mark === latest) return []
      latest = mark
      return from(services.UserDomain.getCommentsRef(userId, id).set(count)).pipe(
        map(() => markCommentsReadSuccess(id)),
        catchError((err) => {
          // The same mark may be tried again.
          if (latest === mark) latest = ''
          return of(markCommentsReadError(id, err))
        }),
      )
    }),
    catchError(epicErrorHandler(logger, 'onMarkCommentsRead')),
  )
})

/** In ms: by then the count of comments has heard of a message that was just stored. */
const COUNTING_TIME = 10_000

/** One's own message is no news, but those of others before it still are. */
export const markOwnMessageRead: Epic = (action$) =>
  action$.pipe(
    ofType(messageStored),
    concatMap(({ payload: { sent } }) =>
      readCounts(getSignedInUserId() ?? '', sent.channel).pipe(
        // The open chat may have marked it already.
        filter(({ comments, read }) => comments > read),
        take(1),
        map(({ read }) => markCommentsRead(sent.channel, read + 1)),
        takeUntil(timer(COUNTING_TIME)),
        catchError((err) => {
          logger.warn({ err }, 'An own message counts as unread')
          return EMPTY
        }),
      ),
    ),
    catchError(epicErrorHandler(logger, 'markOwnMessageRead')),
  )
