import {
  catchError,
  combineLatest,
  defer,
  EMPTY,
  from,
  map,
  mergeMap,
  type Observable,
  ReplaySubject,
  Subject,
  share,
  switchMap,
  throwError,
  timer,
} from 'rxjs'
import { getChatServices } from './chat-services'
import { buildLogger } from './logger'

const logger = buildLogger('components')

export interface CommentCounts {
  comments: number
  read: number
}

/** In ms: after a failure that says nothing against the member. */
const RETRY_DELAY = 15_000
/** A long list asks for many conversations at once. */
const MOST_LINKS = 3

const toCount = (snapshot: { val(): unknown }) => {
  const value = snapshot.val()
  return typeof value === 'number' ? value : 0
}

const isRefusal = (err: unknown) => (err as { code?: unknown } | null)?.code === 'PERMISSION_DENIED'

interface LinkRequest {
  id: string
  collection: string
  done$: Subject<unknown>
}

const requests$ = new Subject<LinkRequest>()
requests$
  .pipe(
    mergeMap(({ id, collection, done$ }) => {
      const linked = getChatServices().ConversationDomain.getLinked(id, collection)
      return from(linked).pipe(
        map(() => {
          done$.next(null)
          done$.complete()
        }),
        catchError((err) => {
          done$.error(err)
          return EMPTY
        }),
      )
    }, MOST_LINKS),
  )
  .subscribe()

const link = (id: string, collection: string) =>
  defer(() => {
    const done$ = new ReplaySubject<unknown>(1)
    requests$.next({ id, collection, done$ })
    return done$
  })

const readCounts = (userId: string, id: string): Observable<CommentCounts> =>
  defer(() => {
    const { ConversationDomain, UserDomain } = getChatServices()
    return combineLatest([
      ConversationDomain.getCommentCountRef(id).observe('value').pipe(map(toCount)),
      UserDomain.getCommentsRef(userId, id).observe('value').pipe(map(toCount)),
    ]).pipe(map(([comments, read]) => ({ comments, read })))
  })

/** It ends with an error only when the member may not read the conversation even after it was made. */
const follow = (userId: string, id: string, collection: string) =>
  readCounts(userId, id).pipe(
    catchError((err) => {
      if (!isRefusal(err)) return throwError(() => err)
      // A record has no conversation before somebody asks for one.
      return link(id, collection).pipe(
        catchError((failure) => {
          logger.warn({ err: failure }, 'A record could not get its chat')
          return timer(RETRY_DELAY)
        }),
        switchMap(() => readCounts(userId, id)),
      )
    }),
  )

const shared = new Map<string, Observable<CommentCounts>>()

/** How much was written about a record, and how much of that the member has read; once for all marks. */
export function watchCommentCounts(userId: string, id: string, collection: string) {
  const key = `${userId} ${id}`
  const known = shared.get(key)
  if (known) return known
  const counts$ = follow(userId, id, collection).pipe(
    share({
      connector: () => new ReplaySubject(1),
      resetOnRefCountZero: () => {
        shared.delete(key)
        return timer(0)
      },
    }),
  )
  shared.set(key, counts$)
  return counts$
}
