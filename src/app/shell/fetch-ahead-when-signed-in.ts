import { APP_ROOT_STATE } from '~/app/navigation/state-names'
import { startFetchingAhead } from '~/platform/fetch-ahead'
import { injectable } from '~/platform/services'

/** Only members get to the pages in the frame. */
export const fetchAheadWhenSignedIn = injectable(['$transitions'], ($transitions) => {
  $transitions.onSuccess({ to: `${APP_ROOT_STATE}.**` }, startFetchingAhead)
})
