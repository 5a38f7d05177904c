/*
 * Turns each sendRequest action into an HTTP request and emits requestSuccess or requestError,
 * with the command itself in meta.sent. Commands run side by side, and watchSender tells for each
 * whether it has been left or replaced. A replaced one ends without an outcome, whereas a left one
 * runs on and its outcome carries isLeft, which keeps it out of the slice. With autoReset set, a
 * second epic emits resetRequest some time after an awaited outcome.
 */
import {
  asapScheduler,
  catchError,
  defer,
  filter,
  finalize,
  map,
  merge,
  mergeMap,
  noop,
  type Observable,
  observeOn,
  of,
  partition,
  switchMap,
  takeUntil,
  timer,
  withLatestFrom,
} from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { HttpResponse } from '~/platform/http-client'
import { ofType, type ReduxAction } from '~/state/action'
import type { RequestStatus } from '~/state/enums'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import type { RootState } from '~/state/root-state'
import type { AjaxFactory } from './ajax-factory'
import type { ReduxRequestActions, SendAction } from './request-actions'
import { onlyAwaited, watchSender } from './sender'
import { untilSilence } from './until-silence'

export interface EpicsOptions<Payload, Request, State> {
  getState: (rootState: RootState) => State
  /** What `buildRequest` reads, when that is not the request's own slice. */
  getRequestState?: (rootState: RootState) => State
  buildRequest: (state: State, payload: Payload) => Request
  requestFactory: Pick<AjaxFactory<Request>, 'sendRequest'>
  getResponseStatus: (request: Request, response: HttpResponse) => RequestStatus
  /** What a command is about: a newer one about something else does not replace it. */
  getSubject?: (payload: Payload) => unknown
  /** Called when a command goes out, and what it gives when the command has ended. */
  follow?: (payload: Payload) => () => void
  resetActions?: readonly { readonly TYPE: string }[]
  /** Milliseconds from a result to the reset; 0 or absent: never. */
  autoReset?: number
  logger: Logger
}

/**
 * Takes only a string: a payload of { label: 'A' } gives { label: 'A' }, while null or a numeric
 * label gives an empty object, so the spread into requestError adds nothing.
 */
const labelOf = (payload: unknown) => {
  const { label } = (payload ?? {}) as { label?: unknown }
  return typeof label === 'string' ? { label } : {}
}

/** Sends commands, and resets the slice some time after the result. */
export class ReduxRequestEpics<Payload, Request, State> extends AbstractEpics {
  constructor(
    private readonly actions: ReduxRequestActions<Payload, Request>,
    private readonly options: EpicsOptions<Payload, Request, State>,
  ) {
    super(options)
    this.addEpic(this.onSendRequest)
    if (options.autoReset) this.addEpic(this.onResetRequest)
  }

  /** The types of the actions that reset this request, its own first. */
  getResetActions = () => [
    this.actions.resetRequest.TYPE,
    ...(this.options.resetActions ?? []).map(({ TYPE }) => TYPE),
  ]

  onSendRequest: Epic = (action$, store) =>
    action$.pipe(
      ofType(this.actions.sendRequest),
      mergeMap((sent) => {
        const { isLeft$, replaced$ } = this.watchSender(sent, action$)
        // With defer, a buildRequest that throws also becomes a requestError of this command, and
        // the other commands go on. isLeft is read after the asap step, at delivery, and takeUntil
        // stands below it, so a reset that comes in between still drops the outcome. follow is
        // called while this chain is built, before the request goes out; what it gives runs on
        // completion and on replacement alike.
        return defer(() => this.send(sent.payload, store.getState())).pipe(
          catchError((err) => of(this.actions.requestError({ err, ...labelOf(sent.payload) }))),
          // A refusal comes at once, while the epics below have not seen the command itself yet.
          observeOn(asapScheduler),
          withLatestFrom(isLeft$),
          map(([outcome, isLeft]) => ({ ...outcome, meta: { sent, isLeft } })),
          takeUntil(replaced$),
          finalize(this.options.follow?.(sent.payload) ?? noop),
        )
      }),
      catchError(epicErrorHandler(this.logger, 'ReduxRequestEpics.onSendRequest')),
    )

  onResetRequest: Epic = (action$) => {
    const { sendRequest, leaveRequest, requestSuccess, requestError, resetRequest } = this.actions
    // A command sent as already left does not touch the slice, so it must not stop the pending
    // reset of a result that is held there.
    const next$ = action$.pipe(ofType(sendRequest, leaveRequest), onlyAwaited())
    // Each awaited outcome starts the wait anew: with autoReset at 3000, outcomes at 0 and 2000 ms
    // give a single reset, at 5000 ms.
    return action$.pipe(
      ofType(requestSuccess, requestError),
      onlyAwaited(),
      switchMap(() =>
        timer(this.options.autoReset ?? 0).pipe(
          map(() => resetRequest()),
          takeUntil(merge(this.resets(action$), next$)),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'ReduxRequestEpics.onResetRequest')),
    )
  }

  private send(payload: Payload, rootState: RootState): Observable<ReduxAction> {
    // These functions are called without their options object, so they cannot rely on `this`;
    // requestFactory stays whole because its method is called on it.
    const { getState, getRequestState = getState, buildRequest } = this.options
    const { requestFactory, getResponseStatus } = this.options
    const request = buildRequest(getRequestState(rootState), payload)
    return untilSilence(requestFactory.sendRequest(request, rootState)).pipe(
      map((ajaxResponse) =>
        this.actions.requestSuccess({
          status: getResponseStatus(request, ajaxResponse),
          request,
          ajaxResponse,
        }),
      ),
    )
  }

  private watchSender({ payload, meta }: SendAction<Payload>, action$: Observable<ReduxAction>) {
    const { sendRequest, leaveRequest } = this.actions
    const { getSubject = () => undefined } = this.options
    const subject = getSubject(payload)
    // Subjects are compared by identity, so getSubject should give a primitive or a stable
    // reference. Without it both sides are undefined, and every newer awaited command replaces
    // this one.
    const [same$, other$] = partition(
      action$.pipe(ofType(sendRequest), onlyAwaited()),
      (newer) => getSubject(newer.payload) === subject,
    )
    // A newer command about something else takes over the slice: if 2 is sent while 1 is running,
    // 1 goes on to its end, but counts as left.
    const leaving$ = merge(action$.pipe(ofType(leaveRequest)), other$)
    // For a command sent with isLeft, of(meta) emits on subscription and so closes replaced$ at
    // once: neither a reset nor a newer command can stop it.
    return watchSender(meta?.isLeft ? of(meta) : leaving$, merge(this.resets(action$), same$))
  }

  private resets(action$: Observable<ReduxAction>) {
    const types = this.getResetActions()
    return action$.pipe(filter(({ type }) => types.includes(type)))
  }
}
