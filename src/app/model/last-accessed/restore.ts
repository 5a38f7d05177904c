import {
  catchError,
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  from,
  map,
  merge,
  switchMap,
  take,
  takeUntil,
  withLatestFrom,
} from 'rxjs'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  assignUserToModel,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from '~/app/model/actions'
import { onMove } from '~/app/model/choices'
import { buildLogger } from '~/app/model/logger'
import { getId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { type ActionSource, ofType, type ReduxAction } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import {
  initLastAccessedAssets,
  initLastAccessedOrganizations,
  initLastAccessedProjects,
  type ListsByOrganization,
} from './actions'

const logger = buildLogger('epics')

/** Opens the app with the organization that the member worked in last, unless another is wanted. */
export const onHydrateUserPrefsSelectOrganization = injectEpic(
  ['UserPreferenceDomain'],
  (action$, _store, dependencies) => {
    const user$ = action$.pipe(
      ofType(assignUserToModel),
      map(({ payload }) => getId(payload.user)),
      filter((id) => typeof id === 'string'),
    )
    const choice$ = merge(
      action$.pipe(ofType(selectedOrganization, assignOrganizationToModel)),
      onMove(action$),
    )
    return combineLatest([user$, action$.pipe(ofType(initLastAccessedOrganizations))]).pipe(
      take(1),
      switchMap(async ([userId, { payload }]) => {
        const [latest] = payload.state
        return latest?.id ?? (await dependencies.UserPreferenceDomain.getLastOrgId(userId))
      }),
      takeUntil(choice$),
      map((id) => selectedOrganization(id)),
      catchError(epicErrorHandler(logger, 'onHydrateUserPrefsSelectOrganization')),
    )
  },
)

interface Restored {
  name: string
  field: 'project' | 'asset'
  init: ActionSource<{ state: ListsByOrganization }>
  selected: ActionSource & ((id: string | null) => ReduxAction)
  assigned: ActionSource
}

/** An organization opens with what the member worked on last in it, unless something else is wanted. */
const buildHydrateSelector = ({ name, field, init, selected, assigned }: Restored): Epic =>
  injectEpic(['UserDomain'], (action$, _store, dependencies) => {
    const readStored = async (orgId: string) => {
      const userId = getSignedInUserId()
      if (!userId) return null
      const { UserDomain } = dependencies
      const snapshot = await UserDomain.$getAppStateRelationRef(userId, orgId)
        .child(field)
        .once('value')
      return snapshot.val() as string | null
    }
    const findLatest = async (lists: ListsByOrganization, orgId: string) => {
      const [latest] = lists[orgId] ?? []
      // Also a known one waits a turn: whoever moves to an organization may name the rest with it.
      return latest?.id ?? (await readStored(orgId).catch(() => null))
    }
    return action$.pipe(
      ofType(assignOrganizationToModel),
      map(({ payload }) => getId(payload.organization)),
      distinctUntilChanged(),
      withLatestFrom(action$.pipe(ofType(init))),
      switchMap(([orgId, { payload }]) => {
        if (!orgId) return EMPTY
        const choice$ = merge(action$.pipe(ofType(selected, assigned)), onMove(action$))
        return from(findLatest(payload.state, orgId)).pipe(takeUntil(choice$))
      }),
      map((id) => selected(id)),
      catchError(epicErrorHandler(logger, name)),
    )
  })

export const onHydrateUserPrefsSelectProject = buildHydrateSelector({
  name: 'onHydrateUserPrefsSelectProject',
  field: 'project',
  init: initLastAccessedProjects,
  selected: selectedProject,
  assigned: assignProjectToModel,
})

export const onHydrateUserPrefsSelectAsset = buildHydrateSelector({
  name: 'onHydrateUserPrefsSelectAsset',
  field: 'asset',
  init: initLastAccessedAssets,
  selected: selectedAsset,
  assigned: assignAssetToModel,
})
