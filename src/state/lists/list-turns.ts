import {
  BehaviorSubject,
  combineLatest,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  finalize,
  map,
  type Observable,
  of,
  Subject,
  switchAll,
  switchMap,
  take,
  tap,
} from 'rxjs'
import type { PagePresence } from '~/platform/pages/page-presence'
import type { ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/enums'
import type { RootState } from '~/state/root-state'
import { replaceObserved, SETTLE_TIME } from '~/state/syncing/replace-observed'
import { compareFilterData, getFilterDataFromListState } from './filter-data'
import type { InitListPayload, ReduxObservableListActions } from './list-actions'
import type { ListSettings } from './list-options'
import type { ReduxObservableListState } from './list-state'
import { withoutUnsent } from './unsent-items'

/** Where a list is shown, and whose items. */
interface Place {
  page: PagePresence
  parentId?: string | null
}

interface ListHolder<Item, FilterOptions> extends Place {
  /** What the list starts with. */
  start: InitListPayload<FilterOptions>
  /** The list as this holder left it. */
  kept?: ReduxObservableListState<Item, FilterOptions>
}

export interface ListStore {
  state$: Observable<RootState>
  dispatch(action: ReduxAction): unknown
}

interface Parts<Item, FilterOptions> {
  actions: ReduxObservableListActions<Item, FilterOptions>
  options: ListSettings<Item, FilterOptions>
  reducers: { initialState: ReduxObservableListState<Item, FilterOptions> }
}

export type ListTurns<Item, FilterOptions = object> = ReturnType<
  typeof buildListTurns<Item, FilterOptions>
>

const isSame = (a: Place | null, b: Place | null) =>
  a?.page === b?.page && a?.parentId === b?.parentId

/**
 * Lends the one slice of a list to those who show it: the list runs for as long as somebody on
 * screen holds it. Whoever shows the same parent on the same page shares it. The others take turns:
 * the newest comes first, then who has not seen any items yet. Who gives way goes on from the same
 * items at the next turn.
 */
export function buildListTurns<Item, FilterOptions>({
  actions,
  options,
  reducers: { initialState },
}: Parts<Item, FilterOptions>) {
  type Slice = ReduxObservableListState<Item, FilterOptions>
  type Holder = ListHolder<Item, FilterOptions>

  let store: ListStore
  /** Those on screen, the newest last, and those of them who still wait for their turn. */
  let holders: Holder[] = []
  let waiting: Holder[] = []
  let served: Holder | null = null
  /** Who sees the slice: nobody while it changes hands. */
  const viewer$ = new BehaviorSubject<Place | null>(null)
  const handover$ = new Subject<Observable<ReduxAction>>()
  handover$.pipe(switchAll()).subscribe((action) => store.dispatch(action))

  const slice$ = defer(() => store.state$.pipe(map(options.getState)))
  const readSlice = () => {
    let slice = initialState
    slice$.pipe(take(1)).subscribe((current) => {
      slice = current
    })
    return slice
  }
  const belongsTo = ({ init, parentId }: Slice, place: Place) =>
    !options.hasParentId || (init && parentId === place.parentId)

  const handOver = (last: Holder | null, next: Holder | null) => {
    const slice = readSlice()
    const meta = { parentId: slice.parentId }
    if (!next) return last && belongsTo(slice, last) ? of(actions.destroyList({}, meta)) : EMPTY

    const { kept, start } = next
    if (slice.init && belongsTo(slice, next) && (last || options.hasParentId)) {
      // The items are the same, but each page has its own filter.
      const own = getFilterDataFromListState(options, kept ?? { ...initialState, ...start })
      return last && !compareFilterData(slice, own) ? of(actions.applyFilter(own, meta)) : EMPTY
    }
    return replaceObserved({
      destroy: slice.init && options.hasParentId ? actions.destroyList({}, meta) : null,
      init: actions.initList({ ...start, ...(kept && { kept }) }),
      delay: SETTLE_TIME,
    })
  }

  const keepFor = (those: Holder[]) => {
    const slice = readSlice()
    const hasRows = slice.mode === ViewMode.SUCCESS || Object.keys(slice.list).length > 0
    for (const holder of those)
      if (hasRows && isSame(holder, served) && belongsTo(slice, holder))
        holder.kept = withoutUnsent(slice)
  }

  const settle = () => {
    const last = served
    const next =
      waiting.at(-1) ?? holders.findLast((it) => isSame(it, last)) ?? holders.at(-1) ?? null
    if (isSame(next, last)) return
    keepFor(holders)
    served = next
    viewer$.next(null)
    handover$.next(handOver(last, next))
    viewer$.next(served)
  }

  const without = (those: Holder[], holder: Holder) => those.filter((it) => it !== holder)

  const enter = (holder: Holder) => {
    holders = [...without(holders, holder), holder]
    waiting = [...without(waiting, holder), holder]
    settle()
  }

  const leave = (holder: Holder) => {
    keepFor([holder])
    holders = without(holders, holder)
    waiting = without(waiting, holder)
    // Who comes in the same breath takes over without a gap.
    queueMicrotask(settle)
  }

  const endWaiting = (holder: Holder) => {
    waiting = waiting.filter((it) => !isSame(it, holder))
    settle()
  }

  const watch = (holder: Holder) =>
    combineLatest([slice$, viewer$]).pipe(
      filter(([slice, viewer]) => isSame(viewer, holder) && belongsTo(slice, holder)),
      map(([slice]) => slice),
      distinctUntilChanged(),
      tap(({ mode }) => mode !== ViewMode.LOADING && endWaiting(holder)),
    )

  return {
    /** The list for one who shows it, from turn to turn, for as long as the page is on screen. */
    hold: (holder: Holder, itsStore: ListStore): Observable<Slice> =>
      holder.page.isOnScreen$.pipe(
        switchMap((isOnScreen) => {
          if (!isOnScreen) return EMPTY
          store = itsStore
          enter(holder)
          return watch(holder).pipe(finalize(() => leave(holder)))
        }),
      ),

    /** Sends what a user of the list makes of it; who has something to send has the next turn. */
    use(place: Place, itsStore: ListStore, act: (slice: Slice) => ReduxAction | false) {
      store = itsStore
      const send = (slice: Slice) => {
        const action = act(slice)
        if (action) store.dispatch(action)
      }
      const holder = holders.findLast((it) => isSame(it, place))
      if (!holder || isSame(holder, served)) return send(readSlice())
      if (!act(holder.kept ?? initialState)) return
      enter(holder)
      watch(holder)
        .pipe(
          filter(({ mode }) => mode !== ViewMode.LOADING),
          take(1),
        )
        .subscribe(send)
    },
  }
}
