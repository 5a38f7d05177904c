import { combineLatest, distinctUntilChanged, filter, map, merge, withLatestFrom } from 'rxjs'
import {
  assetDeleted,
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  projectDeleted,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from '~/app/model/actions'
import { stateGoBack } from '~/app/navigation/router-actions'
import { getRouter } from '~/app/navigation/selectors'
import {
  assetProjectStates,
  assetsStates,
  calendarStates,
  formsStates,
  navStates,
  personnelStates,
  projectStates,
  projectTemplateStates,
} from '~/app/navigation/state-names'
import { getId } from '~/core-utilities/links'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { isInView } from '~/state/epics/view-changes'

const AREAS = [
  {
    selected: selectedProject,
    assigned: assignProjectToModel,
    deleted: projectDeleted,
    pages: [
      ...Object.values(projectStates),
      projectTemplateStates.tasks,
      navStates.assetProjectsList,
    ],
    list: navStates.projectsList,
  },
  {
    selected: selectedAsset,
    assigned: assignAssetToModel,
    deleted: assetDeleted,
    pages: [assetsStates.assetsHome, ...Object.values(assetProjectStates)],
    list: navStates.assetsList,
  },
] as const

/**
 * The addresses of these pages name no project or asset: they show the current one. Who has none, such
 * as a new member with a colleague's link, is led to where one can be chosen.
 */
export const onNothingChosen: Epic = (action$, store) =>
  merge(
    ...AREAS.map(({ selected, assigned, deleted, pages, list }) => {
      const isMissing$ = merge(
        action$.pipe(
          ofType(selected),
          map(({ payload }) => !payload.id),
        ),
        action$.pipe(
          ofType(deleted),
          map(() => true),
        ),
        // None is assigned, too, while the model moves to another organization.
        action$.pipe(
          ofType(assigned),
          filter(({ payload }) => Object.values(payload).some(getId)),
          map(() => false),
        ),
      )
      return action$.pipe(
        ofType(stateChangeSuccess, selected),
        withLatestFrom(isMissing$),
        filter(([, isMissing]) => isMissing && isInView(getRouter(store.getState()), pages)),
        map(() => stateGoBack({ state: list })),
      )
    }),
  )

const ORGANIZATION_PAGES = [
  navStates.projectsList,
  navStates.assetProjectsList,
  navStates.assetsList,
  personnelStates.personnelHome,
  personnelStates.teamTypesManage,
  personnelStates.membersManage,
  formsStates.forms,
  formsStates.formsCreate,
  calendarStates.orgCalendar,
]

/** The same for an organization: a new member has none, nor has one who was let go or whose was deleted. */
export const onNoOrganization: Epic = (action$, store) => {
  const isMissing$ = merge(
    action$.pipe(
      ofType(selectedOrganization),
      map(({ payload }) => !payload.id),
    ),
    action$.pipe(
      ofType(assignOrganizationToModel),
      map(({ payload }) => !getId(payload.organization)),
    ),
  ).pipe(distinctUntilChanged())
  return combineLatest([isMissing$, action$.pipe(ofType(stateChangeSuccess))]).pipe(
    filter(([isMissing]) => isMissing && isInView(getRouter(store.getState()), ORGANIZATION_PAGES)),
    map(() => stateGoBack({ state: navStates.orgsList })),
  )
}
