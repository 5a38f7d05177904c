/*
 * Loads the records that a hydrate action names and puts them into the model. A load function
 * turns the payload into named promises, settle waits for them together, and the result leaves as
 * one assign action per name, looked up in ASSIGN. The three epics differ in the action they
 * listen to and the load function they use.
 */
import { catchError, mergeMap, Observable, switchMap, takeUntil } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { type ActionSource, ofType } from '~/state/action'
import { type Epic, type EpicDependencies, injectEpic } from '~/state/epics/epic'
import {
  type AssetHydration,
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationProfileToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  hydrateAsset,
  hydrateOrganization,
  hydrateProject,
  type OrganizationHydration,
  type ProjectHydration,
} from './actions'
import { onChoice } from './choices'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

const CLASSES = [
  'PersonDomain',
  'OrganizationDomain',
  'AssetDomain',
  'AssetProjectDomain',
  'ProjectDomain',
] as const

type Classes = EpicDependencies<(typeof CLASSES)[number]>

const ASSIGN = {
  organization: assignOrganizationToModel,
  orgProfile: assignOrganizationProfileToModel,
  project: assignProjectToModel,
  asset: assignAssetToModel,
  assetProject: assignAssetProjectToModel,
}

type RecordName = keyof typeof ASSIGN
/**
 * Null stands for a record that is to be emptied: it still yields an assign action, with null. A
 * name left out yields none, so hydrating a project leaves the organization and its profile as
 * they are.
 */
type Loads = { [Name in RecordName]?: PromiseLike<object | null> | null }

// Each level loads the one below it too. The records stand in the order in which they are assigned.

const loadAsset = (
  { AssetDomain, AssetProjectDomain }: Classes,
  { nextAstId, nextAssetProjectId }: AssetHydration,
): Loads => ({
  asset: nextAstId ? AssetDomain.$get(nextAstId) : null,
  assetProject: nextAssetProjectId ? AssetProjectDomain.$get(nextAssetProjectId) : null,
})

const loadProject = (classes: Classes, next: ProjectHydration): Loads => ({
  project: next.nextPrjId ? classes.ProjectDomain.$get(next.nextPrjId) : null,
  ...loadAsset(classes, next),
})

const loadOrganization = (classes: Classes, next: OrganizationHydration): Loads => {
  const { userId, nextOrgId } = next
  return {
    organization: nextOrgId ? classes.OrganizationDomain.$get(nextOrgId) : null,
    orgProfile:
      userId && nextOrgId ? classes.PersonDomain.getOrganizationProfile(userId, nextOrgId) : null,
    ...loadProject(classes, next),
  }
}

/**
 * Being async, it turns an exception thrown while the loads start into a rejection, which reaches
 * fail. One failed load rejects the whole, so nothing is assigned from a half-loaded context.
 */
async function settle(load: () => Loads) {
  const loads = Object.entries(load())
  const records = await Promise.all(loads.map(([, loading]) => loading))
  // Promise.all keeps the order of its input, so the index pairs a name with its record; undefined
  // becomes null.
  return Object.fromEntries(loads.map(([name], index) => [name, records[index] ?? null]))
}

/**
 * Loads a whole context at once and assigns it in one go. A newer choice of any record takes this
 * one's place, yet whoever asked for this one is always answered.
 */
const buildEpic = <Next extends AssetHydration>(
  name: string,
  hydrate: ActionSource<Next>,
  load: (classes: Classes, next: Next) => Loads,
): Epic =>
  injectEpic(CLASSES, (action$, store, classes) =>
    action$.pipe(
      ofType(hydrate),
      switchMap(({ payload }) =>
        new Observable<[string, object | null][]>((subscriber) => {
          const assign = (records: Record<string, object | null>) => {
            // The caller goes on in a later turn, after all that is dispatched in this one.
            payload.deferred?.resolve(records)
            // Once a newer choice has ended this stream, next does nothing: the caller has the
            // records, but the model is left alone.
            subscriber.next(Object.entries(records))
          }
          const fail = (err: unknown) => {
            // The error is not passed to the subscriber: that would end the outer stream, and
            // later hydrate actions would find nobody listening.
            logger.error({ err }, name)
            payload.deferred?.reject(err)
          }
          settle(() => load(classes, payload)).then(assign, fail)
        }).pipe(takeUntil(onChoice(action$, store))),
      ),
      mergeMap((records) =>
        records.map(([record, instance]) => ASSIGN[record as RecordName](instance as never)),
      ),
      catchError(epicErrorHandler(logger, name)),
    ),
  )

export const hydrationEpics = [
  buildEpic('onHydrateOrganization', hydrateOrganization, loadOrganization),
  buildEpic('onHydrateProject', hydrateProject, loadProject),
  buildEpic('onHydrateAsset', hydrateAsset, loadAsset),
]
