/*
 * Picks an organization, project or asset for the member while the choice of one is still open.
 * Each of the three epics waits for the record it lies in and for the stored lists, then looks in
 * the place kept for this tab, in the list, and last in what is stored for the user. The id that
 * is found, or null, goes out as a selected action. The pending choice in the store decides
 * whether a search starts and whether its result still counts.
 */
import { catchError, combineLatest, EMPTY, filter, from, map, of, switchMap } from 'rxjs'
import {
  assignOrganizationToModel,
  assignUserToModel,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from '~/app/model/actions'
import { type ChosenName, getPending } from '~/app/model/choices'
import { buildLogger } from '~/app/model/logger'
import type { LastAccessedList } from '~/app/model/model-state'
import { getId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { type ActionSource, ofType } from '~/state/action'
import { type Epic, type EpicDependencies, injectEpic } from '~/state/epics/epic'
import {
  initLastAccessedAssets,
  initLastAccessedOrganizations,
  initLastAccessedProjects,
  type ListsByOrganization,
} from './actions'
import { getTabPlace } from './tab-place'

const logger = buildLogger('epics')

const NEEDS = ['UserDomain', 'UserPreferenceDomain'] as const

interface Restored<Lists> {
  epic: string
  /** What it lies in, and is looked up for. */
  within: ActionSource<object>
  init: ActionSource<{ state: Lists }>
  selected: typeof selectedOrganization
  getList(lists: Lists, withinId: string): LastAccessedList | undefined
  /** Members may have worked on another device. */
  readStored(
    services: EpicDependencies<(typeof NEEDS)[number]>,
    withinId: string,
  ): PromiseLike<string | null | undefined>
}

/** Chooses what the member worked on last, unless something has been chosen before it is found. */
const buildRestoreEpic = <Lists>(name: ChosenName, options: Restored<Lists>): Epic => {
  const { epic, within, init, selected, getList, readStored } = options
  return injectEpic(NEEDS, (action$, store, services) => {
    // The record is the first value of the payload, since its key differs between actions. An
    // action used as `within` must therefore carry its record first.
    const withinId$ = action$.pipe(
      ofType(within),
      map(({ payload }) => Object.values(payload).map(getId)[0]),
    )
    // Nothing happens until both sides have emitted once, in either order. Later, a new value on
    // either side starts the search again with the latest of the other, and switchMap drops the
    // one still running.
    return combineLatest([withinId$, action$.pipe(ofType(init))]).pipe(
      switchMap(([id, { payload }]) => {
        const choice = getPending(store.getState(), name)
        // An undefined id marks a choice that is still open. Null counts as decided, so a
        // deliberate "nothing" is not overruled.
        if (!id || !choice || choice.id !== undefined) return EMPTY
        // Only the head of the list counts. With `[null, { id: 'p1' }]` the head yields undefined,
        // so the search goes on to the stored value and does not take p1.
        const find = async () =>
          getTabPlace(name, id) ??
          getList(payload.state, id)?.[0]?.id ??
          (await readStored(services, id)) ??
          null
        // A failed search ends as null, so the selection is still made and the outer stream lives
        // on. The pending entry is compared by identity, so a result is dropped if that entry was
        // replaced or removed during the wait.
        return from(find()).pipe(
          catchError(() => of(null)),
          filter(() => getPending(store.getState(), name) === choice),
        )
      }),
      map((id) => selected(id)),
      catchError(epicErrorHandler(logger, epic)),
    )
  })
}

export const onHydrateUserPrefsSelectOrganization = buildRestoreEpic('organization', {
  epic: 'onHydrateUserPrefsSelectOrganization',
  within: assignUserToModel,
  init: initLastAccessedOrganizations,
  selected: selectedOrganization,
  // This list is not split by organization, so the id is not needed here.
  getList: (list) => list,
  readStored: ({ UserPreferenceDomain }, userId) => UserPreferenceDomain.getLastOrgId(userId),
})

const restoreInOrganization = (
  name: 'project' | 'asset',
  epic: string,
  init: ActionSource<{ state: ListsByOrganization }>,
  selected: typeof selectedOrganization,
) =>
  buildRestoreEpic(name, {
    epic,
    within: assignOrganizationToModel,
    init,
    selected,
    getList: (lists, orgId) => lists[orgId],
    readStored: async ({ UserDomain }, orgId) => {
      const place = UserDomain.$getAppStateRelationRef(getSignedInUserId() ?? '', orgId)
      // The name doubles as the key under the reference, so it must match what is stored there. It
      // is read once, without a lasting listener, and gives null where no value exists.
      return (await place.child(name).once('value')).val() as string | null
    },
  })

export const onHydrateUserPrefsSelectProject = restoreInOrganization(
  'project',
  'onHydrateUserPrefsSelectProject',
  initLastAccessedProjects,
  selectedProject,
)
export const onHydrateUserPrefsSelectAsset = restoreInOrganization(
  'asset',
  'onHydrateUserPrefsSelectAsset',
  initLastAccessedAssets,
  selectedAsset,
)
