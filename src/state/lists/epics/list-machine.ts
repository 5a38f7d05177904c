import { filter, type Observable, of, switchMap, takeUntil } from 'rxjs'
import { isRecord } from '~/core-utilities/is-record'
import { ofType, type ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import type {
  InitListPayload,
  ReduxObservableActionMeta,
  ReduxObservableListActions,
} from '~/state/lists/list-actions'
import type { ListSettings } from '~/state/lists/list-options'
import type { ListItemMarks, ReduxObservableListState } from '~/state/lists/list-state'
import type { ReduxObservableListReducers } from '~/state/lists/reducer/list-reducer'
import { buildCacheReader, getCachedItem } from '~/state/syncing/device-cache'

/** The epics pass items on without looking into them, so one type of item serves all lists. */
export type ListSlice = ReduxObservableListState<ListItemMarks>

export interface ListParts {
  actions: ReduxObservableListActions<ListItemMarks>
  options: ListSettings<ListItemMarks>
  reducers: ReduxObservableListReducers<ListItemMarks>
}

const isListSlice = (value: unknown): value is ListSlice =>
  isRecord<Partial<ListSlice>>(value) && isRecord(value.list)

type InitAction = ReduxAction<InitListPayload, ReduxObservableActionMeta>

/** One start of the list, with what was kept of it. */
export interface ListStart {
  parentId: string
  cached: ListSlice | null
}

export type ListMachine = ReturnType<typeof buildListMachine>

/** What the epics of one list share: where its slice, its cache and the ends of its life are. */
export function buildListMachine({ actions, options, reducers }: ListParts) {
  const { cacheOptions, hasParentId, logger } = options

  const getSlice = (store: EpicStore) => options.getState(store.getState())

  const getMeta = (parentId?: string | null): ReduxObservableActionMeta =>
    hasParentId ? { parentId } : {}

  const getCacheKey = (parentId?: string | null) =>
    (hasParentId ? cacheOptions?.getKey?.(parentId as string) : cacheOptions?.key) as string

  const getCacheState = buildCacheReader(logger, ({ payload }: InitAction) => {
    if (payload.kept !== undefined) return of(payload.kept as ListSlice | null)
    if (!cacheOptions) return of(null)
    return getCachedItem(cacheOptions, getCacheKey(payload.parentId), isListSlice)
  })

  /** The end of what an INIT_LIST started. That of another parent's list is none of it. */
  const onDestroy = (action$: Observable<ReduxAction>, { payload }: InitAction) =>
    action$.pipe(
      ofType(actions.destroyList),
      filter(({ meta }) => !hasParentId || meta?.parentId === payload.parentId),
    )

  /** The cached slice of each list that starts, or null, unless the list ends before it is read. */
  const onStart = (
    action$: Observable<ReduxAction>,
    work: (start: ListStart) => Observable<ReduxAction>,
  ) =>
    action$.pipe(
      ofType(actions.initList),
      switchMap((init) =>
        getCacheState(init).pipe(
          switchMap((cached) => work({ parentId: init.payload.parentId as string, cached })),
          takeUntil(onDestroy(action$, init)),
        ),
      ),
    )

  return {
    actions,
    options,
    reducers,
    logger,
    getSlice,
    getMeta,
    getCacheKey,
    getCacheState,
    onDestroy,
    onStart,
  }
}
