import { filter, map } from 'rxjs'
import { projectDeleted } from '~/app/model/actions'
import { stateGoBack } from '~/app/navigation/router-actions'
import { getStateName } from '~/app/navigation/selectors'
import { navStates } from '~/app/navigation/state-names'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'

/** Leads to where another project can be chosen, when that goes whose assets are listed. */
export const onProjectDeleted: Epic = (action$, store) =>
  action$.pipe(
    ofType(projectDeleted),
    filter(() => getStateName(store.getState()) === navStates.assetProjectsList),
    map(() => stateGoBack({ state: navStates.projectsList })),
  )
