/*
 * Turns delete actions into requests and their outcomes into further actions, and builds the URLs
 * and the request factory for deletions over REST. A failed request becomes the action that
 * `onError` gives, inside its own inner stream, so later deletions still get through. The requests
 * share only the id of the latest one, which starts afresh with each subscription.
 */
import {
  catchError,
  defer,
  filter,
  finalize,
  lastValueFrom,
  mergeMap,
  type Observable,
  of,
  Subject,
} from 'rxjs'
import { idPath } from '~/core-utilities/id-path'
import type { HttpResponse } from '~/platform/http-client'
import { tellWait } from '~/platform/pages/tell-wait'
import { ofType, type ReduxAction, type ReduxActionCreator } from '~/state/action'
import { HttpMethod } from '~/state/enums'
import { untilSilence } from '~/state/requests/until-silence'
import { describeFailure } from './back-off'
import { buildRestFactory, type RestOptions } from './rest-factory'

interface Deletion<Payload, Meta> {
  deleteItem: ReduxActionCreator<Payload, Meta>
  getId(action: ReduxAction<Payload, Meta>): string | undefined
  send(id: string, action: ReduxAction<Payload, Meta>): Observable<HttpResponse>
  onSuccess(id: string, action: ReduxAction<Payload, Meta>): Observable<ReduxAction>
  onError(
    id: string,
    failure: ReturnType<typeof describeFailure>,
    action: ReduxAction<Payload, Meta>,
  ): ReduxAction
}

/**
 * Deletes on the server, deletions of different records side by side. Asking twice in a row for the
 * same record sends one request while the first is under way.
 */
export const answerDeletions = <Payload, Meta>(
  action$: Observable<ReduxAction>,
  { deleteItem, getId, send, onSuccess, onError }: Deletion<Payload, Meta>,
): Observable<ReduxAction> =>
  defer(() => {
    // Only the latest id is held. While requests are under way, A then A sends one, but A, B, A
    // sends three, as B has taken A's place.
    let previousId: string | undefined
    return action$.pipe(
      ofType(deleteItem),
      filter((action) => getId(action) !== previousId),
      mergeMap((action) => {
        const id = getId(action) as string
        previousId = id
        // Not every page marks the row.
        const isOver$ = new Subject<null>()
        // The subject only completes and never emits; without the default value the promise would
        // then reject.
        tellWait(lastValueFrom(isOver$, { defaultValue: null }))
        return untilSilence(send(id, action)).pipe(
          mergeMap(() => onSuccess(id, action)),
          catchError((err) => of(onError(id, describeFailure(err), action))),
          finalize(() => {
            // `finalize` also runs on unsubscribing, so the wait ends even when the deletion is
            // cut short.
            isOver$.complete()
            // A newer deletion may have put its own id here; clearing that would let a repeat of
            // it through.
            if (previousId === id) previousId = undefined
          }),
        )
      }),
    )
  })

interface DeleteOptions<Request> extends RestOptions {
  deleteItemPath?: (id: string, request: Request) => string
  deleteParams?: string
}

export const getDeleteUrl =
  <Request extends { id: string }>(options: DeleteOptions<Request>) =>
  (request: Request) => {
    const path = options.deleteItemPath?.(idPath(request.id), request)
    // Joined with `&`, as a continued query: base `b`, path `p?x=1` and parameters `y=2` give
    // `b/p?x=1&y=2`.
    const params = options.deleteParams ? `&${options.deleteParams}` : ''
    return `${options.baseApiUrl}/${path}${params}`
  }

export const buildDeleteFactory = <Request extends { id: string }>(
  options: DeleteOptions<Request>,
) => buildRestFactory(options, HttpMethod.DELETE, getDeleteUrl(options))
