import { catchError, defer, filter, map, of, switchMap, timer } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import type { RootState } from '~/state/root-state'
import type { UpdateModalActions, UpdatePayload } from './update-modal-state'

type SendAction = ReduxAction<UpdatePayload>

export interface UpdateRequestSettings {
  requestUrl: string | ((action: SendAction) => string)
  requestMethod: string
  serializeBody: (body: unknown) => string
  getHeaders: (action: SendAction, rootState: RootState) => Record<string, string> | undefined
  /** Applied last: may replace the method, the headers and the body. */
  requestOptions: RequestInit
  /** Milliseconds from a result until the dialog hides. */
  showMessageTime: number
  hideOnError: boolean
}

/** Sends the dialog's one request, and hides the dialog some time after the result. */
export class UpdateModalEpics<Shown> extends AbstractEpics {
  constructor(
    private readonly actions: UpdateModalActions<Shown>,
    private readonly options: UpdateRequestSettings & { logger: Logger },
  ) {
    super(options)
    this.addEpics([this.onSendRequest, this.onRequestComplete])
  }

  hideOnResult = ({ type }: Pick<ReduxAction, 'type'>) =>
    type === this.actions.requestSuccess.TYPE || this.options.hideOnError

  getUrl = (action: SendAction) => {
    const { requestUrl } = this.options
    return typeof requestUrl === 'function' ? requestUrl(action) : requestUrl
  }

  onSendRequest: Epic = (action$, store) => {
    const { sendRequest, requestSuccess, requestError } = this.actions
    return action$.pipe(
      ofType(sendRequest),
      switchMap((action) =>
        defer(() => fetch(this.getUrl(action), this.getSettings(action, store.getState()))).pipe(
          map((response) => (response.ok ? requestSuccess() : requestError({ err: response }))),
          catchError((err) => of(requestError({ err }))),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'onSendRequest')),
    )
  }

  onRequestComplete: Epic = (action$) =>
    action$.pipe(
      ofType(this.actions.requestSuccess, this.actions.requestError),
      filter(this.hideOnResult),
      switchMap(() => timer(this.options.showMessageTime)),
      map(() => this.actions.hideModal()),
      catchError(epicErrorHandler(this.logger, 'onRequestComplete')),
    )

  private getSettings(action: SendAction, rootState: RootState): RequestInit {
    const { requestMethod, getHeaders, serializeBody, requestOptions } = this.options
    return {
      method: requestMethod,
      headers: { 'Content-Type': 'application/json', ...getHeaders(action, rootState) },
      body: serializeBody(action.payload.body),
      ...requestOptions,
    }
  }
}
