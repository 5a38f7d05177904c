/*
 * Records what the member selects, both in the last accessed lists and in the database. An
 * assigned organization has its id stored, enters the list and brings the member's profile; an
 * assigned project or asset goes under the organization seen last. Database writes run beside the
 * stream: it does not wait for them, and a rejected one is logged without ending it.
 */
import {
  catchError,
  concat,
  defer,
  EMPTY,
  filter,
  map,
  mergeMap,
  type Observable,
  of,
  switchMap,
  tap,
  withLatestFrom,
} from 'rxjs'
import {
  assignAssetToModel,
  assignOrganizationProfileToModel,
  assignOrganizationToModel,
  assignProjectToModel,
} from '~/app/model/actions'
import { buildLogger } from '~/app/model/logger'
import type { LastAccessedItem } from '~/app/model/model-state'
import { getId, getLinkId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { type ActionSource, ofType, type ReduxAction } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import {
  addToLastAccessedAssets,
  addToLastAccessedOrganizations,
  addToLastAccessedProjects,
} from './actions'

const logger = buildLogger('epics')

/** Nobody waits for it: the next choice is written again. */
const store = (what: string, writing: PromiseLike<unknown>) =>
  Promise.resolve(writing).catch((err) =>
    logger.warn({ err }, `The member's last ${what} could not be stored`),
  )

/** The organization seen last stays in force while there is none. */
export const watchOrganizationId = (action$: Observable<ReduxAction>) =>
  action$.pipe(
    ofType(assignOrganizationToModel),
    map(({ payload }) => getId(payload.organization)),
    filter((id) => typeof id === 'string'),
  )

/** An organization that becomes the current one brings the member's profile in it. */
export const onOrganizationSelected = injectEpic(
  ['PersonDomain', 'UserPreferenceDomain'],
  (action$, _store, dependencies) =>
    action$.pipe(
      ofType(assignOrganizationToModel),
      switchMap(({ payload: { organization } }): Observable<ReduxAction> => {
        const userId = getSignedInUserId()
        // Without a signed-in member there is nobody to store for, and the lists are left alone.
        if (!userId) return EMPTY
        const id = getId(organization)
        // Null goes to the head of the list, but is not written, so the database keeps the last
        // real id.
        if (!id) return of(addToLastAccessedOrganizations(null))

        const { PersonDomain, UserPreferenceDomain } = dependencies
        store('organization', UserPreferenceDomain.setLastOrgId(userId, id))
        const label = organization?.name
        // With defer, an exception thrown by the call itself becomes a stream error too. Handling
        // it here, inside switchMap, turns it into a null profile and keeps the epic listening for
        // the next organization.
        const profile$ = defer(() => PersonDomain.getOrganizationProfile(userId, id)).pipe(
          catchError((err) => {
            logger.error({ err }, 'Failed to load the profile of the user in the organization')
            return of(null)
          }),
          // Followed, the member's teams are kept on the device: filters ask for them offline too.
          tap((orgProfile) => orgProfile?.$getTeamsRelations()),
          map((orgProfile) => assignOrganizationProfileToModel(orgProfile)),
        )
        // The list changes at once and the profile follows when loaded, unless a newer assignment
        // has ended the wait. Without a name the organization is not listed, yet its profile still
        // loads.
        return concat(
          typeof label === 'string' ? of(addToLastAccessedOrganizations({ id, label })) : EMPTY,
          profile$,
        )
      }),
      catchError(epicErrorHandler(logger, 'onOrganizationSelected')),
    ),
)

interface Remembered<Name extends string, Instance> {
  name: string
  /** Its name in the model, and in what the database remembers of the member. */
  field: Name
  assigned: ActionSource<Record<Name, Instance | null>>
  getLabel(instance: Instance): string | null | undefined
  add(orgId: string, data: LastAccessedItem | null): ReduxAction
}

/**
 * withLatestFrom drops a selection made before the first organization id is known. With o1 seen
 * last, a project of o1 is listed and stored, and one of o2 is passed over.
 */
const buildLastAccessedEpic = <Name extends 'project' | 'asset', Instance>({
  name,
  field,
  assigned,
  getLabel,
  add,
}: Remembered<Name, Instance>): Epic =>
  injectEpic(['UserDomain'], (action$, _store, dependencies) =>
    action$.pipe(
      ofType(assigned),
      withLatestFrom(watchOrganizationId(action$)),
      mergeMap(([{ payload }, orgId]) => {
        const userId = getSignedInUserId()
        if (!userId) return []
        const instance = payload[field]
        const id = getId(instance)
        // Deselecting marks the list but leaves the stored id as it was.
        if (!instance || !id) return [add(orgId, null)]
        // Opened from elsewhere, and its organization is still to come.
        if (getLinkId(instance, 'organization') !== orgId) return []
        const { UserDomain } = dependencies
        store(field, UserDomain.$getAppStateRelationRef(userId, orgId).child(field).set(id))
        // A missing label becomes null; the check of cached lists does not count such an entry as
        // an item.
        return [add(orgId, { id, label: getLabel(instance) ?? null })]
      }),
      catchError(epicErrorHandler(logger, name)),
    ),
  )

export const onProjectSelected = buildLastAccessedEpic({
  name: 'onProjectSelected',
  field: 'project',
  assigned: assignProjectToModel,
  getLabel: ({ name }) => name,
  add: addToLastAccessedProjects,
})

export const onAssetSelected = buildLastAccessedEpic({
  name: 'onAssetSelected',
  field: 'asset',
  assigned: assignAssetToModel,
  // An empty name falls through to the identifier too, which ?? would not do.
  getLabel: ({ name, identifier }) => name || identifier,
  add: addToLastAccessedAssets,
})
