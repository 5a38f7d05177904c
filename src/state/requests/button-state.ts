import { distinctUntilChanged, map, type Observable } from 'rxjs'
import { RequestStatus } from '~/state/enums'
import type { RootState } from '~/state/root-state'
import type { ReduxRequest } from './redux-request'

/** The state of a button that runs one action. */
export const ButtonState = { START: 0, CONFIRM: 1, WORKING: 2, SUCCESS: 3, ERROR: 4 } as const
export type ButtonState = (typeof ButtonState)[keyof typeof ButtonState]

const BUTTON_STATES: Record<RequestStatus, ButtonState> = {
  [RequestStatus.PENDING]: ButtonState.START,
  [RequestStatus.IS_FETCHING]: ButtonState.WORKING,
  [RequestStatus.SUCCESS]: ButtonState.SUCCESS,
  [RequestStatus.NO_RESULTS]: ButtonState.SUCCESS,
  [RequestStatus.ERROR]: ButtonState.ERROR,
}

/** How the button shows that sends a request. */
export const requestToButtonState = ({ status }: { status: RequestStatus }): ButtonState =>
  BUTTON_STATES[status] ?? ButtonState.START

/** How a form stands with its command. */
export interface CommandStand {
  mode: ButtonState
  /** Why it has failed, while the button says so. */
  failure?: unknown
}

export const watchCommand = <Payload>(
  state$: Observable<RootState>,
  { options }: Pick<ReduxRequest<Payload>, 'options'>,
): Observable<CommandStand> =>
  state$.pipe(
    map(options.getState),
    distinctUntilChanged(),
    map((request) => ({ mode: requestToButtonState(request), failure: request.err })),
  )
