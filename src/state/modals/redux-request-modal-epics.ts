import {
  catchError,
  exhaustMap,
  filter,
  map,
  type Observable,
  switchMap,
  take,
  takeUntil,
} from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { RequestStatus } from '~/state/enums'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import type { ReduxRequest } from '~/state/requests/redux-request'
import { onlyAwaited } from '~/state/requests/sender'
import type { ReactReduxModal } from './react-redux-modal'

/**
 * Closes the dialog of a command when the command resets after its success. A dialog that goes before
 * leaves the command to itself.
 */
export class ReduxRequestModalEpics<Shown extends object, Payload, Request> extends AbstractEpics {
  constructor(
    private readonly reduxRequest: ReduxRequest<Payload, Request>,
    private readonly reduxModal: ReactReduxModal<Shown>,
    private readonly options: { hideOnError?: boolean; logger: Logger },
  ) {
    super(options)
    this.addEpics([this.onRequestComplete, this.onLeaveDialog])
    this.addEpics(reduxRequest.epics.epics)
    this.addEpics(reduxModal.epics.epics)
  }

  getResetActions = () => this.reduxRequest.epics.getResetActions()

  hideOnResult = ({ type }: Pick<ReduxAction, 'type'>) =>
    type === this.reduxRequest.actions.requestSuccess.TYPE || Boolean(this.options.hideOnError)

  onRequestComplete: Epic = (action$) => {
    const { showModal, hideModal } = this.reduxModal.actions
    return action$.pipe(
      ofType(this.reduxRequest.actions.sendRequest),
      onlyAwaited(),
      // The command belongs to the dialog that is open now, and closes no later one.
      exhaustMap(() =>
        this.resetsAfterResult(action$).pipe(
          map(() => hideModal()),
          takeUntil(action$.pipe(ofType(showModal, hideModal))),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'ReduxRequestModalEpics.onRequestComplete')),
    )
  }

  /** A command that is still under way, or shows its result, is no matter of the next dialog. */
  onLeaveDialog: Epic = (action$, store) => {
    const { actions, options } = this.reduxRequest
    const { showModal, hideModal } = this.reduxModal.actions
    return action$.pipe(
      ofType(showModal, hideModal),
      filter(() => options.getState(store.getState()).status !== RequestStatus.PENDING),
      map(() => actions.leaveRequest()),
      catchError(epicErrorHandler(this.logger, 'ReduxRequestModalEpics.onLeaveDialog')),
    )
  }

  private resetsAfterResult(action$: Observable<ReduxAction>) {
    const { requestSuccess, requestError } = this.reduxRequest.actions
    return action$.pipe(
      ofType(requestSuccess, requestError),
      onlyAwaited(),
      filter(this.hideOnResult),
      switchMap(() =>
        action$.pipe(
          filter(({ type }) => this.getResetActions().includes(type)),
          take(1),
        ),
      ),
    )
  }
}
