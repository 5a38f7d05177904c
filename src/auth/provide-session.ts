import { provideApiToken } from '~/core-utilities/rest-access'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { injectable } from '~/platform/services'
import type { RootState } from '~/state/root-state'
import { getApiToken, getIsAuthenticated, getUserId } from './selectors'

/**
 * Once a session has run out, a new token may be a colleague's: until the app knows whose it is, it
 * would send the former member's work in their name.
 */
const isTokenOfUser = (state: RootState) => getIsAuthenticated(state) || !getUserId(state)

/** Tells the layers below who is signed in, and by which token. */
export const provideSession = injectable(['$ngRedux'], ({ getState }) => {
  provideApiToken(() => (isTokenOfUser(getState()) ? getApiToken(getState()) : null))
  provideSignedInUserId(() => getUserId(getState()))
})
