import { distinctUntilChanged, map, merge, type Observable, skip, startWith } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { ofType, type ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  hydrateAsset,
  hydrateOrganization,
  hydrateProject,
  keepModel,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { getOrganization } from './selectors'

// Records take their time to load, so the order in which they were chosen decides, not that in which
// they arrive.

/** Somebody names the whole model, even where little of it changes. */
export const onMove = (action$: Observable<ReduxAction>) =>
  action$.pipe(ofType(hydrateOrganization, hydrateProject, hydrateAsset, keepModel))

/** A fresh copy of the same organization is no change. */
export const onOrganizationChange = (action$: Observable<ReduxAction>, store: EpicStore) =>
  action$.pipe(
    ofType(assignOrganizationToModel),
    map(({ payload }) => getId(payload.organization)),
    startWith(getId(getOrganization(store.getState()))),
    distinctUntilChanged(),
    skip(1),
  )

/** Somebody names any part of the model. */
export const onChoice = (action$: Observable<ReduxAction>, store: EpicStore) =>
  merge(
    onMove(action$),
    onOrganizationChange(action$, store),
    action$.pipe(
      ofType(
        selectedOrganization,
        selectedProject,
        selectedAsset,
        assignProjectToModel,
        assignAssetToModel,
      ),
    ),
  )
