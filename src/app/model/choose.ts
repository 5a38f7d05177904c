/*
 * Turns choices and hydrations into assignments to the model. A selection loads one record, a
 * hydration several together, and both compare the payload they began with to the one pending in
 * the store before they assign anything. That comparison is by identity, so a second choice of the
 * same id counts as a new one. Loads are not cancelled when they are overruled; their results are
 * dropped on arrival. Errors are caught inside each load, which keeps the outer stream alive for
 * the next action.
 */
import { catchError, concat, defer, filter, first, from, map, mergeMap, switchMap } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { DomainClass } from '~/domain/entities'
import { type ActionSource, ofType } from '~/state/action'
import { type Epic, type EpicDependencies, injectEpic } from '~/state/epics/epic'
import {
  assetDeleted,
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationProfileToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  hydrateAsset,
  hydrateOrganization,
  hydrateProject,
  hydrationFailed,
  type OrganizationHydration,
  organizationDeleted,
  projectDeleted,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { type ChosenName, getPending } from './choices'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

const ASSIGN = {
  organization: assignOrganizationToModel,
  orgProfile: assignOrganizationProfileToModel,
  project: assignProjectToModel,
  asset: assignAssetToModel,
  assetProject: assignAssetProjectToModel,
}

/**
 * Makes the record of the chosen id the current one, and none when it cannot be had. Without a network
 * there is none until it is back.
 */
const buildSelectionEpic = (
  name: ChosenName,
  service: 'OrganizationDomain' | 'ProjectDomain' | 'AssetDomain',
  selected: typeof selectedOrganization,
  deleted: typeof organizationDeleted,
): Epic => {
  // For `OrganizationDomain` this gives `onSelectedOrganizationEpic`.
  const epic = `onSelected${service.replace('Domain', 'Epic')}`
  const put = (record: object | null) => ASSIGN[name](record as never)
  return injectEpic([service, 'FirebaseConnectionService'], (action$, store, dependencies) =>
    action$.pipe(
      ofType(selected),
      mergeMap(({ payload }) => {
        const { id } = payload
        // Nothing has to load, so none is assigned in the same turn.
        if (!id) return [put(null)]
        const Class: Pick<DomainClass, '$get'> = dependencies[service]
        const connection = dependencies.FirebaseConnectionService
        // The choice of none comes back through this epic as a payload without an id, and that
        // assigns null.
        const lose = [deleted(id), selected(null)]
        let isOnline = true
        const load = () => {
          // Noted when the load starts, so a failure is judged by the connection it started with
          // and not by the one at the time it fails.
          isOnline = connection.online
          return Class.$get(id)
        }
        // `defer` calls `$get` anew for each subscription, which the retry relies on, and turns an
        // error thrown by the call itself into one of the stream. Actions travel as one list up to
        // the filter: dispatching the first may change what is pending, and the second would then
        // be held back.
        return defer(load).pipe(
          map((record) => (record ? [put(record)] : lose)),
          catchError((err, again$) => {
            logger[isOnline ? 'error' : 'info'](
              { err },
              `Failed to retrieve domain ${id} for ${epic}`,
            )
            if (isOnline) return [lose]
            const whenOnline$ = connection.online$.pipe(first(Boolean))
            // The null does not end a pending choice that has an id, so the payload still matches
            // when the load is repeated. Subscribing to `again$` includes this handler, so a
            // connection lost once more leads to another wait.
            return concat([[put(null)]], whenOnline$.pipe(switchMap(() => again$)))
          }),
          filter(() => getPending(store.getState(), name)?.by === payload),
          mergeMap((actions) => actions),
        )
      }),
      catchError(epicErrorHandler(logger, epic)),
    ),
  )
}

const CLASSES = [
  'PersonDomain',
  'OrganizationDomain',
  'AssetDomain',
  'AssetProjectDomain',
  'ProjectDomain',
] as const

type Classes = EpicDependencies<(typeof CLASSES)[number]>

type RecordName = keyof typeof ASSIGN
type Load = (classes: Classes, next: OrganizationHydration) => unknown

/** In the order in which they are assigned. */
const LOAD: Record<RecordName, Load> = {
  // Without an id the loaders give back that empty value instead of a promise; `load` turns it
  // into null, which assigns none.
  organization: ({ OrganizationDomain }, { nextOrgId: id }) => id && OrganizationDomain.$get(id),
  orgProfile: ({ PersonDomain }, { userId, nextOrgId }) =>
    userId && nextOrgId && PersonDomain.getOrganizationProfile(userId, nextOrgId),
  project: ({ ProjectDomain }, { nextPrjId: id }) => id && ProjectDomain.$get(id),
  asset: ({ AssetDomain }, { nextAstId: id }) => id && AssetDomain.$get(id),
  assetProject: ({ AssetProjectDomain }, { nextAssetProjectId: id }) =>
    id && AssetProjectDomain.$get(id),
}
const NAMES = Object.keys(LOAD) as RecordName[]

/**
 * Loads a whole context at once and assigns it in one go, unless something else was chosen meanwhile.
 * Whoever asked for it is always answered.
 */
const buildHydrationEpic = (
  name: string,
  hydrate: ActionSource<OrganizationHydration>,
  first: RecordName,
): Epic =>
  injectEpic(CLASSES, (action$, store, classes) => {
    // Starting at `project`, for example, leaves `project`, `asset` and `assetProject`; the
    // organization and its profile are not touched.
    const names = NAMES.slice(NAMES.indexOf(first))
    const load = async (next: OrganizationHydration) => {
      // The loads run side by side, and the results keep the order of `names`. One failure rejects
      // the whole, so no part of the context is assigned.
      const records = await Promise.all(names.map(async (record) => LOAD[record](classes, next)))
      return names.map((record, index) => [record, records[index] || null] as const)
    }
    return action$.pipe(
      ofType(hydrate),
      mergeMap(({ payload }) =>
        from(load(payload)).pipe(
          mergeMap((records) => {
            // The caller goes on in a later turn, after all that is dispatched in this one.
            payload.deferred?.resolve(Object.fromEntries(records))
            // A move stands under all three chosen names with the same payload, and choosing any
            // one of them removes all its entries, so looking at the asset is enough. It has to be
            // looked up before the first assignment, which can end the move itself.
            const isWanted = getPending(store.getState(), 'asset')?.by === payload
            return isWanted ? records.map(([record, found]) => ASSIGN[record](found as never)) : []
          }),
          catchError((err) => {
            logger.error({ err }, name)
            // The caller is told, and `hydrationFailed` takes the move out of what is pending, so
            // the model stays as it was.
            payload.deferred?.reject(err)
            return [hydrationFailed(payload)]
          }),
        ),
      ),
      catchError(epicErrorHandler(logger, name)),
    )
  })

/** Bring into the model what was chosen, as long as nothing else has been chosen since. */
export const choiceEpics = [
  buildSelectionEpic(
    'organization',
    'OrganizationDomain',
    selectedOrganization,
    organizationDeleted,
  ),
  buildSelectionEpic('project', 'ProjectDomain', selectedProject, projectDeleted),
  buildSelectionEpic('asset', 'AssetDomain', selectedAsset, assetDeleted),
  buildHydrationEpic('onHydrateOrganization', hydrateOrganization, 'organization'),
  buildHydrationEpic('onHydrateProject', hydrateProject, 'project'),
  buildHydrationEpic('onHydrateAsset', hydrateAsset, 'asset'),
]
