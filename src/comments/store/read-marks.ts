import { catchError, concatMap, defer, EMPTY, from, map, mergeMap, of } from 'rxjs'
import { buildLogger } from '~/comments/logger'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { defineAction, ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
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

/** One's own message is no news, but those of others before it still are. */
export const markOwnMessageRead = injectEpic(
  ['UserDomain', 'ConversationDomain'],
  (action$, _store, services) =>
    action$.pipe(
      ofType(messageStored),
      concatMap(({ payload: { sent } }) =>
        defer(async () => {
          const { UserDomain, ConversationDomain } = services
          const [read, total] = await Promise.all([
            UserDomain.getCommentsRef(getSignedInUserId() ?? '', sent.channel).once('value'),
            ConversationDomain.getCommentCountRef(sent.channel).once('value'),
          ])
          const count = Number(read.val() ?? 0) + 1
          return markCommentsRead(sent.channel, Math.min(count, Number(total.val() ?? count)))
        }).pipe(
          catchError((err) => {
            logger.warn({ err }, 'An own message counts as unread')
            return EMPTY
          }),
        ),
      ),
      catchError(epicErrorHandler(logger, 'markOwnMessageRead')),
    ),
)
