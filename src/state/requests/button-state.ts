import { RequestStatus } from '~/state/enums'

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
