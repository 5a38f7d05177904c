/*
 * Reads the router's part of the state: the whole, the current name, or the parameters.
 */
import type { RootState } from '~/state/root-state'

export const getRouter = ({ router }: RootState) => router
export const getStateName = ({ router }: RootState) => router.currentState.name
export const getStateParams = ({ router }: RootState) => router.currentParams
