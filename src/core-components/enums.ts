/*
 * Gathers view modes and button states, with a guard that compares strictly.
 */
import { ButtonState } from '~/state/requests/button-state'

export { ViewMode, ViewModePropType } from '~/state/view-mode'
export { ButtonState }

export const isButtonState = (value: unknown): value is ButtonState =>
  Object.values<unknown>(ButtonState).includes(value)
