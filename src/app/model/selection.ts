/*
 * Loads the record of a chosen id and assigns it to the model, in the same way for organization,
 * project and asset. A choice starts the load, a newer one of the same kind replaces it, and the
 * assign action carries the result. Assignments, moves and a change of organization stop a load
 * that is still running, and then nothing is assigned.
 */
import { catchError, defer, map, merge, of, switchMap, takeUntil } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { DomainClass } from '~/domain/entities'
import { type ActionSource, ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { onMove, onOrganizationChange } from './choices'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

/**
 * `selected` and `assign` must concern the same kind of record, since `assign` both delivers the
 * result and, when dispatched from elsewhere, cancels the load.
 */
interface Selection {
  name: string
  service: 'OrganizationDomain' | 'ProjectDomain' | 'AssetDomain'
  selected: ActionSource<{ id: string | null }>
  assign: ActionSource
}

/**
 * Makes the record of the chosen id the current one; none when it cannot be had. What is chosen or
 * assigned later counts, however late an earlier choice has loaded.
 */
const buildEpic = ({ name, service, selected, assign }: Selection): Epic =>
  injectEpic([service], (action$, store, dependencies) =>
    action$.pipe(
      ofType(selected),
      switchMap(({ payload: { id } }) => {
        // Choosing nothing needs no load and clears the record at once.
        if (!id) return of(null)
        const Class: Pick<DomainClass, '$get'> = dependencies[service]
        // A load that is stopped completes without a value, unlike a failed one, which gives null
        // and clears the record.
        return defer(() => Class.$get(id)).pipe(
          catchError((err) => {
            // Handled inside the switchMap, so the epic goes on listening for the next choice.
            logger.error({ err }, `Failed to retrieve domain ${id} for ${name}`)
            return of(null)
          }),
          takeUntil(
            merge(
              action$.pipe(ofType(assign)),
              onMove(action$),
              onOrganizationChange(action$, store),
            ),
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
  }),
  buildEpic({
    name: 'onSelectedProjectEpic',
    service: 'ProjectDomain',
    selected: selectedProject,
    assign: assignProjectToModel,
  }),
  buildEpic({
    name: 'onSelectedAssetEpic',
    service: 'AssetDomain',
    selected: selectedAsset,
    assign: assignAssetToModel,
  }),
]
