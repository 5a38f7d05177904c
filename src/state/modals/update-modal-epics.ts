/*
 * Turns a sent request into a `fetch`, and its reply into `requestSuccess` or `requestError`, with
 * the sent action and whether the dialog has left it in the `meta`. A second stream answers such
 * results with `hideModal` after `showMessageTime`. Showing or hiding the dialog ends its interest
 * in what ran before: a request then goes on as a left one, and a pending hide is dropped. A
 * failure of a left request goes to an epic of its own, built in the constructor.
 */
import {
  catchError,
  defer,
  filter,
  finalize,
  map,
  mergeMap,
  type Observable,
  of,
  switchMap,
  takeUntil,
  timer,
  withLatestFrom,
} from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import { buildFollowSave } from '~/state/requests/follow-save'
import type { SendAction } from '~/state/requests/request-actions'
import { buildLeftFailureEpic } from '~/state/requests/save-failures'
import { onlyAwaited, watchSender } from '~/state/requests/sender'
import type { RootState } from '~/state/root-state'
import type { UpdateModalActions, UpdatePayload } from './update-modal-state'

export interface UpdateRequestSettings {
  requestUrl: string | ((action: SendAction<UpdatePayload>) => string)
  requestMethod: string
  serializeBody: (body: unknown) => string
  /**
   * What it returns is laid over the JSON `Content-Type`, so it may replace that; `undefined` adds
   * nothing.
   */
  getHeaders: (
    action: SendAction<UpdatePayload>,
    rootState: RootState,
  ) => Record<string, string> | undefined
  /** Applied last: may replace the method, the headers and the body. */
  requestOptions: RequestInit
  /** Milliseconds from a result until the dialog hides. */
  showMessageTime: number
  /**
   * With `false` a failed request leaves the dialog open, with `err` in its state.
   */
  hideOnError: boolean
}

/** Sends the dialog's one request, and hides the dialog some time after the result. */
export class UpdateModalEpics<Shown> extends AbstractEpics {
  private readonly follow

  constructor(
    private readonly actions: UpdateModalActions<Shown>,
    private readonly options: UpdateRequestSettings & { prefix: string; logger: Logger },
  ) {
    super(options)
    const { showModal, hideModal } = actions
    const { prefix, logger } = options
    this.follow = buildFollowSave(prefix)
    const leaving = [showModal, hideModal]
    const onLeftFailure = buildLeftFailureEpic(actions, leaving, logger, this.follow)
    this.addEpics([this.onSendRequest, this.onRequestComplete, onLeftFailure])
  }

  hideOnResult = ({ type }: Pick<ReduxAction, 'type'>) =>
    type === this.actions.requestSuccess.TYPE || this.options.hideOnError

  getUrl = (action: SendAction<UpdatePayload>) => {
    const { requestUrl } = this.options
    return typeof requestUrl === 'function' ? requestUrl(action) : requestUrl
  }

  /**
   * `mergeMap` lets a left request run on beside that of the next dialog; `switchMap` would cut it
   * off. Within one dialog `replaced$` ends the older request instead.
   */
  onSendRequest: Epic = (action$, store) => {
    const { sendRequest, requestSuccess, requestError } = this.actions
    const newer$ = action$.pipe(ofType(sendRequest), onlyAwaited())
    return action$.pipe(
      ofType(sendRequest),
      mergeMap((sent) => {
        // An action that is marked as left when it is sent counts so from the start, without
        // waiting for a show or hide.
        const leaving$ = sent.meta?.isLeft ? of(sent) : this.leaving(action$)
        const { isLeft$, replaced$ } = watchSender(leaving$, newer$)
        // `defer` also turns an error thrown while the address, headers or body are built into a
        // `requestError`. Outside of it the error would end the whole epic stream.
        return defer(() => fetch(this.getUrl(sent), this.getSettings(sent, store.getState()))).pipe(
          switchMap(async (reply) => {
            // `fetch` fulfils for a refusal too, so the status decides. A 404 without a JSON body
            // gives `{ status: 404, response: null }`.
            if (reply.ok) return requestSuccess()
            // What it says of single fields.
            const response: unknown = await reply.json().catch(() => null)
            return requestError({ err: { status: reply.status, response } })
          }),
          catchError((err) => of(requestError({ err }))),
          withLatestFrom(isLeft$),
          map(([outcome, isLeft]) => ({ ...outcome, meta: { sent, isLeft } })),
          takeUntil(replaced$),
          finalize(this.follow(sent.payload)),
        )
      }),
      catchError(epicErrorHandler(this.logger, 'onSendRequest')),
    )
  }

  /**
   * A later result starts the time anew. Without `takeUntil` the timer of a closed dialog would
   * hide the one opened after it.
   */
  onRequestComplete: Epic = (action$) =>
    action$.pipe(
      ofType(this.actions.requestSuccess, this.actions.requestError),
      onlyAwaited(),
      filter(this.hideOnResult),
      switchMap(() =>
        timer(this.options.showMessageTime).pipe(
          map(() => this.actions.hideModal()),
          takeUntil(this.leaving(action$)),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'onRequestComplete')),
    )

  /** A dialog that goes leaves its request to itself, and the next one starts fresh. */
  private leaving(action$: Observable<ReduxAction>) {
    return action$.pipe(ofType(this.actions.showModal, this.actions.hideModal))
  }

  /**
   * `requestOptions` replaces whole members: its `headers`, if given, drop those built here,
   * `Content-Type` included.
   */
  private getSettings(action: SendAction<UpdatePayload>, rootState: RootState): RequestInit {
    const { requestMethod, getHeaders, serializeBody, requestOptions } = this.options
    return {
      method: requestMethod,
      headers: { 'Content-Type': 'application/json', ...getHeaders(action, rootState) },
      body: serializeBody(action.payload.body),
      ...requestOptions,
    }
  }
}
