import { provideApiToken } from '~/core-utilities/rest-access'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { injectable } from '~/platform/services'
import { getApiToken, getUserId } from './selectors'

/** Tells the layers below who is signed in, and by which token. */
export const provideSession = injectable(['$ngRedux'], ({ getState }) => {
  provideApiToken(() => getApiToken(getState()))
  provideSignedInUserId(() => getUserId(getState()))
})
