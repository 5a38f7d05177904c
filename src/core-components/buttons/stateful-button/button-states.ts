import { ButtonState } from '~/core-components/enums'

const { START, CONFIRM, WORKING, SUCCESS, ERROR } = ButtonState

/** The faces of the legacy flip buttons; two of them go by two names. */
export const BUTTON_STATES = {
  START,
  CONFIRM,
  LOADING: WORKING,
  WORKING,
  SUCCESS,
  FAILURE: ERROR,
  ERROR,
} as const
