import {
  asapScheduler,
  catchError,
  defer,
  filter,
  map,
  type Observable,
  observeOn,
  of,
  switchMap,
  takeUntil,
  timer,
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
import type { ReduxRequestActions } from './request-actions'

export interface EpicsOptions<Payload, Request, State> {
  getState: (rootState: RootState) => State
  /** What `buildRequest` reads, when that is not the request's own slice. */
  getRequestState?: (rootState: RootState) => State
  buildRequest: (state: State, payload: Payload) => Request
  requestFactory: Pick<AjaxFactory<Request>, 'sendRequest'>
  getResponseStatus: (request: Request, response: HttpResponse) => RequestStatus
  resetActions?: readonly { readonly TYPE: string }[]
  /** Milliseconds from a result to the reset; 0 or absent: never. */
  autoReset?: number
  logger: Logger
}

const labelOf = (payload: unknown) => {
  const { label } = (payload ?? {}) as { label?: unknown }
  return typeof label === 'string' ? { label } : {}
}

/** Sends a command, the latest one only, and resets its slice some time after the result. */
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
      switchMap(({ payload }) =>
        defer(() => this.send(payload, store.getState())).pipe(
          catchError((err) => of(this.actions.requestError({ err, ...labelOf(payload) }))),
          // A refusal comes at once, while the epics below have not seen the command itself yet.
          observeOn(asapScheduler),
          takeUntil(this.resets(action$)),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'ReduxRequestEpics.onSendRequest')),
    )

  onResetRequest: Epic = (action$) => {
    const { sendRequest, requestSuccess, requestError, resetRequest } = this.actions
    return action$.pipe(
      ofType(requestSuccess, requestError),
      switchMap(() =>
        timer(this.options.autoReset ?? 0).pipe(
          map(() => resetRequest()),
          takeUntil(this.resets(action$, sendRequest.TYPE)),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'ReduxRequestEpics.onResetRequest')),
    )
  }

  private send(payload: Payload, rootState: RootState): Observable<ReduxAction> {
    const { getState, getRequestState = getState, buildRequest } = this.options
    const { requestFactory, getResponseStatus } = this.options
    const request = buildRequest(getRequestState(rootState), payload)
    return requestFactory.sendRequest(request, rootState).pipe(
      map((ajaxResponse) =>
        this.actions.requestSuccess({
          status: getResponseStatus(request, ajaxResponse),
          request,
          ajaxResponse,
        }),
      ),
    )
  }

  private resets(action$: Observable<ReduxAction>, ...alsoEndedBy: string[]) {
    const types = [...this.getResetActions(), ...alsoEndedBy]
    return action$.pipe(filter(({ type }) => types.includes(type)))
  }
}
