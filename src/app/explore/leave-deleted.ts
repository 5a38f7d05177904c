import { filter, map, merge } from 'rxjs'
import { organizationDeleted, projectDeleted } from '~/app/model/actions'
import { stateGoBack } from '~/app/navigation/router-actions'
import { getStateName } from '~/app/navigation/selectors'
import { navStates } from '~/app/navigation/state-names'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'

const { orgsList, projectsList, assetProjectsList, assetsList } = navStates

const LISTS_OF = [
  { deleted: projectDeleted, pages: [assetProjectsList], list: projectsList },
  {
    deleted: organizationDeleted,
    pages: [projectsList, assetProjectsList, assetsList],
    list: orgsList,
  },
] as const

/** Leads to where another one can be chosen, when the record goes whose lists are shown. */
export const onParentDeleted: Epic = (action$, store) =>
  merge(
    ...LISTS_OF.map(({ deleted, pages, list }) =>
      action$.pipe(
        ofType(deleted),
        filter(() => pages.some((page) => page === getStateName(store.getState()))),
        map(() => stateGoBack({ state: list })),
      ),
    ),
  )
