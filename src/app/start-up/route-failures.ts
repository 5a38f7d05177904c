import { injectable } from '~/platform/services'

/** The store mirrors failed route changes, and the sign-in area reports them. */
export const leaveRouteFailures = injectable(['$state'], ($state) => {
  $state.defaultErrorHandler(() => {})
})
