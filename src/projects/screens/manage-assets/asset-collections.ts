import {
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  type Observable,
  shareReplay,
  startWith,
} from 'rxjs'
import { deconstructAssetId } from '~/app/model/asset-project-id'
import { toObject } from '~/core-utilities/lists'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { InstanceNamed } from '~/domain/entities'
import type { LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { memberAssets, organizationAssets } from '~/projects/store/whole-lists'
import { ViewMode } from '~/state/enums'
import type { EpicStore } from '~/state/epics/epic'
import { retryFailed } from '~/state/lists/containers/create-redux-list'
import { getShownMode } from '~/state/lists/list-state'
import type { ListStore } from '~/state/lists/list-turns'

/** In ms: thousands of records come in page by page, and links one by one. */
const LOADING_PAUSE = 1000
const LINKS_PAUSE = 250

/** Records by their ids, all of them with each change. A live list is one too. */
export interface RecordCollection<Item = unknown> {
  $toObservable(): Observable<Readonly<Record<string, Item>>>
}

const followLinks = (links: LiveObject) =>
  followLoaded(links, 0).pipe(
    throttleEnds(LINKS_PAUSE),
    map(() => Object.keys(links)),
    startWith(null),
  )

const isRead = ({ mode, hasMore }: { mode: ViewMode; hasMore: boolean }) =>
  mode !== ViewMode.LOADING && !hasMore

/**
 * The assets of an organization and what a project has of them, read as two lists: as live records
 * they would take thousands of listeners. Which assets the project has is known live.
 */
export function openAssetCollections(
  store: ListStore,
  organization: InstanceNamed<'OrganizationDomain'>,
  project: InstanceNamed<'ProjectDomain'>,
) {
  const share = <Value>(values$: Observable<Value>) =>
    values$.pipe(shareReplay({ bufferSize: 1, refCount: true }))
  const all$ = share(organizationAssets.watch(store, organization.$id))
  const members$ = share(memberAssets.watch(store, project.$id))

  const read$ = share(
    combineLatest([all$, members$]).pipe(
      filter((lists) => lists.every(({ mode }) => mode !== ViewMode.LOADING)),
      throttleEnds(LOADING_PAUSE),
    ),
  )
  const assets$ = read$.pipe(
    map(([{ list }, members]) => {
      // Those of the project stand first, and must not wait for their place among all others.
      const early = Object.values(members.list).flatMap(({ asset }) =>
        asset && !list[asset.id] ? asset : [],
      )
      return early.length ? { ...early.reduce(toObject, {}), ...list } : list
    }),
  )
  const assetProjects$ = combineLatest([
    followLinks(project.$getAssetProjectsRelations()),
    members$,
  ]).pipe(
    // The whole list tells it too, when it was read before.
    filter(([ids, members]) => ids !== null || isRead(members)),
    throttleEnds(LINKS_PAUSE),
    map(([ids, { list }]) =>
      Object.fromEntries(
        (ids ?? Object.keys(list)).map((id) => [
          id,
          list[id] ?? { asset: { id: deconstructAssetId(project.$id, id) } },
        ]),
      ),
    ),
  )
  return {
    assets: { $toObservable: () => assets$ },
    assetProjects: { $toObservable: () => assetProjects$ },
    mode$: all$.pipe(map(getShownMode)),
    /** Whether an asset that is not among those given so far does not exist. */
    areAllRead$: read$.pipe(
      map(([all]) => isRead(all)),
      distinctUntilChanged(),
    ),
    /** Whether it is known how far the work on each asset of the project has come. */
    areStatusesKnown$: members$.pipe(map(isRead), distinctUntilChanged()),
  }
}

/** What could not be read. */
export function readAgain(store: EpicStore) {
  const state = store.getState()
  retryFailed(organizationAssets.reduxList, state, store.dispatch)
  retryFailed(memberAssets.reduxList, state, store.dispatch)
}

/** Shows a new asset before the server tells of it. */
export const showNewAsset = (store: ListStore, asset: InstanceNamed<'AssetDomain'>) => {
  const { $id: id, name, identifier } = asset
  const list = { [id]: { id, name: name ?? undefined, identifier: identifier ?? undefined } }
  const parentId = asset.$getLink('organization').id
  store.dispatch(organizationAssets.reduxList.actions.loadSuccess({ list }, { parentId }))
}
