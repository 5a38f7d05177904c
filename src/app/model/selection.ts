import {
  catchError,
  defer,
  distinctUntilChanged,
  map,
  merge,
  type Observable,
  of,
  skip,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs'
import { getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { DomainClass } from '~/domain/entities'
import { type ActionSource, ofType, type ReduxAction } from '~/state/action'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  hydrateAsset,
  hydrateOrganization,
  hydrateProject,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { buildLogger } from './logger'
import { getOrganization } from './selectors'

const logger = buildLogger('epics')

const organizationChange = (action$: Observable<ReduxAction>, store: EpicStore) =>
  action$.pipe(
    ofType(assignOrganizationToModel),
    map(({ payload }) => getId(payload.organization)),
    startWith(getId(getOrganization(store.getState()))),
    distinctUntilChanged(),
    skip(1),
  )

interface Selection {
  name: string
  service: 'OrganizationDomain' | 'ProjectDomain' | 'AssetDomain'
  selected: ActionSource<{ id: string | null }>
  assign: ActionSource
  /** They name this record too, and more than it: a selection that still loads gives way. */
  hydrations: ActionSource[]
}

/**
 * Makes the record of the chosen id the current one; none when it cannot be had. What is chosen or
 * assigned later counts, however late an earlier choice has loaded.
 */
const buildEpic = ({ name, service, selected, assign, hydrations }: Selection): Epic =>
  injectEpic([service], (action$, store, dependencies) =>
    action$.pipe(
      ofType(selected),
      switchMap(({ payload: { id } }) => {
        if (!id) return of(null)
        const Class: Pick<DomainClass, '$get'> = dependencies[service]
        return defer(() => Class.$get(id)).pipe(
          catchError((err) => {
            logger.error({ err }, `Failed to retrieve domain ${id} for ${name}`)
            return of(null)
          }),
          takeUntil(
            merge(action$.pipe(ofType(assign, ...hydrations)), organizationChange(action$, store)),
          ),
        )
      }),
      map((instance) => assign(instance as never)),
      catchError(epicErrorHandler(logger, name)),
    ),
  )

export const selectionEpics = [
  buildEpic({
    name: 'onSelectedOrganizationEpic',
    service: 'OrganizationDomain',
    selected: selectedOrganization,
    assign: assignOrganizationToModel,
    hydrations: [hydrateOrganization],
  }),
  buildEpic({
    name: 'onSelectedProjectEpic',
    service: 'ProjectDomain',
    selected: selectedProject,
    assign: assignProjectToModel,
    hydrations: [hydrateOrganization, hydrateProject],
  }),
  buildEpic({
    name: 'onSelectedAssetEpic',
    service: 'AssetDomain',
    selected: selectedAsset,
    assign: assignAssetToModel,
    hydrations: [hydrateOrganization, hydrateProject, hydrateAsset],
  }),
]
