import {
  catchError,
  combineLatest,
  connect,
  defer,
  EMPTY,
  finalize,
  ignoreElements,
  map,
  merge,
  mergeMap,
  Observable,
  ReplaySubject,
  retry,
  Subject,
  share,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs'
import { isFinal, judgeFailure } from '~/core-utilities/failures'
import { getChatServices } from './chat-services'
import { buildLogger } from './logger'

const logger = buildLogger('components')

export interface CommentCounts {
  comments: number
  read: number
}

/** In ms: after a failure that says nothing against the member. */
const RETRY_DELAY = 15_000
const LONGEST_DELAY = 300_000
/** A long list asks for many conversations at once. */
const MOST_JOBS = 3

const toCount = (snapshot: { val(): unknown }) => {
  const value = snapshot.val()
  return typeof value === 'number' ? value : 0
}

const jobs$ = new Subject<Observable<unknown>>()
jobs$.pipe(mergeMap((job$) => job$, MOST_JOBS)).subscribe()

/** Begins when few others run. */
const inTurn = (work: () => Promise<unknown>) =>
  new Observable<unknown>((subscriber) => {
    jobs$.next(
      defer(work).pipe(
        tap({
          next: (value) => subscriber.next(value),
          error: (err) => subscriber.error(err),
          complete: () => subscriber.complete(),
        }),
        catchError(() => EMPTY),
      ),
    )
  })

/** As they are now, and after each change. */
export const readCounts = (userId: string, id: string): Observable<CommentCounts> =>
  defer(() => {
    const { ConversationDomain, UserDomain } = getChatServices()
    return combineLatest([
      ConversationDomain.getCommentCountRef(id).observe('value').pipe(map(toCount)),
      UserDomain.getCommentsRef(userId, id).observe('value').pipe(map(toCount)),
    ]).pipe(map(([comments, read]) => ({ comments, read })))
  })

/** It ends with an error only when the member may not read the conversation, nor have it made. */
const follow = (userId: string, id: string, collection: string) =>
  defer(() => {
    const { ConversationDomain } = getChatServices()
    let isLinked = false
    return readCounts(userId, id).pipe(
      retry({
        resetOnSuccess: true,
        delay(err, failures) {
          const later$ = timer(Math.min(failures * RETRY_DELAY, LONGEST_DELAY))
          if (judgeFailure(err) !== 'not allowed') return later$
          if (isLinked) throw err
          // A record has no conversation before somebody asks for one.
          return inTurn(() => ConversationDomain.getLinked(id, collection)).pipe(
            tap(() => {
              isLinked = true
            }),
            catchError((failure) => {
              if (isFinal(failure)) throw failure
              logger.warn({ err: failure }, 'A record could not get its chat')
              return later$
            }),
          )
        },
      }),
    )
  })

/** Whoever renamed the record did not think of its chat. */
const checkName = (id: string) =>
  inTurn(() => getChatServices().ConversationDomain.checkName(id)).pipe(
    ignoreElements(),
    // The old name will do.
    catchError(() => EMPTY),
  )

const shared = new Map<string, Observable<CommentCounts>>()

/** How much was written about a record, and how much of that the member has read; once for all marks. */
export function watchCommentCounts(userId: string, id: string, collection: string) {
  const key = `${userId} ${id}`
  const known = shared.get(key)
  if (known) return known
  const counts$ = follow(userId, id, collection).pipe(
    catchError((err) => {
      // Records are deleted, and rights end.
      logger.info({ err }, 'The member may not read the comments of a record any more')
      getChatServices()
        .UserDomain.removeCommentsRef(userId, id)
        .catch((failure: unknown) => logger.error({ err: failure }, 'A read mark remains'))
      throw err
    }),
    connect((found$) =>
      merge(
        found$,
        found$.pipe(
          take(1),
          switchMap(() => checkName(id)),
        ),
      ),
    ),
    finalize(() => shared.delete(key)),
    share({ connector: () => new ReplaySubject(1), resetOnRefCountZero: () => timer(0) }),
  )
  shared.set(key, counts$)
  return counts$
}
