import {
  asapScheduler,
  catchError,
  defer,
  distinctUntilChanged,
  from,
  map,
  type Observable,
  of,
  scheduled,
  startWith,
  switchMap,
} from 'rxjs'
import { getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { InstanceNamed } from '~/domain/entities'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { assignAssetProjectToModel, assignAssetToModel, assignProjectToModel } from './actions'
import { constructAssetProjectId } from './asset-project-id'
import { buildLogger } from './logger'
import { getAsset, getProject } from './selectors'

const logger = buildLogger('epics')

type Joined = InstanceNamed<'AssetProjectDomain'> | null

/** Keeps what joins the current asset to the current project, for as long as there is such a record. */
export const onPrjOrAstChanged = injectEpic(
  ['AssetProjectDomain', 'FirebaseUtil'],
  (action$, store, dependencies) => {
    const load = (id: string): Observable<Joined> =>
      defer(() => dependencies.AssetProjectDomain.$get(id)).pipe(
        catchError((err) => {
          logger.warn({ err }, `Failed to load what joins an asset to its project: ${id}`)
          return of(null)
        }),
      )
    const watch = (id: string): Observable<Joined> =>
      dependencies.FirebaseUtil.firebaseRef([ASSET_PROJECT_COLLECTION, id])
        .observe('value')
        .pipe(
          map((snapshot) => (snapshot.exists() ? 'stored' : 'missing')),
          // Without a network the device may hold it.
          startWith('unknown'),
          distinctUntilChanged(),
          // Who shows a record that has gone is told of it first, by whoever watches for deletions.
          switchMap((place) => (place === 'missing' ? scheduled([null], asapScheduler) : load(id))),
          // Only the server can tell that there is none: it may say again what the device guessed.
          distinctUntilChanged((previous, next) => next !== null && next === previous),
        )
    return action$.pipe(
      ofType(assignProjectToModel, assignAssetToModel),
      map(() => {
        const state = store.getState()
        return constructAssetProjectId(getId(getProject(state)), getId(getAsset(state)))
      }),
      distinctUntilChanged(),
      switchMap((id) => (id ? watch(id) : from([null]))),
      map((assetProject) => assignAssetProjectToModel(assetProject)),
      catchError(epicErrorHandler(logger, 'onPrjOrAstChanged')),
    )
  },
)
