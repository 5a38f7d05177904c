import { stateGo } from '~/app/navigation/router-actions'
import { IN_ITS_PLACE } from '~/auth/route-states'
import { isWebBuild } from '~/core-utilities/build-target'
import { LANDING_VIEW } from '~/core-utilities/constants'
import type { RouterState } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'

const goHome = () => stateGo(LANDING_VIEW, undefined, IN_ITS_PLACE)

/** In a browser a call has a tab of its own; on a phone it leads back to where it was opened. */
export const buildOnEndCall =
  ({ prevState, prevParams }: RouterState, dispatch: (action: ReduxAction) => unknown) =>
  () => {
    if (isWebBuild()) {
      window.close()
      // Only what a script has opened can be closed by one.
      if (!window.closed) dispatch(goHome())
    } else if (prevState.name.startsWith('app.'))
      dispatch(stateGo(prevState.name, prevParams, IN_ITS_PLACE))
    else dispatch(goHome())
  }
