/*
 * Marks news as read in response to what the store shows: an open chat, or a page whose lists have
 * loaded. The marking itself is done by the metrics service for as long as its stream is
 * subscribed, so these epics work by subscribing and unsubscribing, and they pass on none of its
 * values.
 */
import {
  catchError,
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  filter,
  first,
  ignoreElements,
  map,
  type Observable,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs'
import { userStates } from '~/app/navigation/state-names'
import { getCurrentChatModalId, getUserSubscriptions } from '~/comments/store/selectors'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateChangeSuccess } from '~/platform/router-store'
import { getAutoPrioritiesList, getPinnedPrioritiesList } from '~/priorities/store/selectors'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import type { RootState } from '~/state/root-state'
import { ViewMode } from '~/state/view-mode'
import { logger, type MetricName } from './user-metrics-service'

interface SeenPage {
  page: string
  metric: MetricName
  /** What the page shows: each must have loaded. */
  lists: readonly ((state: RootState) => { mode: ViewMode })[]
}

const markSeen = ({ page, metric, lists }: SeenPage) =>
  injectEpic(['userMetricsService'], (action$, store, services) => {
    // Checks the state at once through startWith, since a list that loaded earlier may bring no
    // further action. It emits a single time, so a later reload does not restart the marking.
    const hasLoaded = (getList: SeenPage['lists'][number]): Observable<unknown> =>
      action$.pipe(
        startWith(null),
        filter(() => getList(store.getState()).mode === ViewMode.SUCCESS),
        first(),
      )
    const change$ = action$.pipe(
      ofType(stateChangeSuccess),
      map(({ payload }) => payload),
    )
    // Entering the page waits for its lists, then marks until a change of state names the page as
    // the one left. An empty lists array would mark nothing, as combineLatest then completes
    // without a value.
    return change$.pipe(
      filter(({ currentState }) => currentState.name === page),
      switchMap(() =>
        combineLatest(lists.map(hasLoaded)).pipe(
          switchMap(() => services.userMetricsService.markSeen(metric)),
          takeUntil(change$.pipe(filter(({ prevState }) => prevState.name === page))),
        ),
      ),
      ignoreElements(),
      catchError(epicErrorHandler<ReduxAction>(logger, `onEnter ${page}`)),
    )
  })

/** A chat is read where it is open, on whichever page; news of others stay. */
const markOpenChat = injectEpic(['userMetricsService'], (action$, store, services) =>
  action$.pipe(
    map(() => getCurrentChatModalId(store.getState())),
    distinctUntilChanged(),
    switchMap((id) =>
      id ? services.userMetricsService.markSeen('latestConversation', id) : EMPTY,
    ),
    ignoreElements(),
    catchError(epicErrorHandler<ReduxAction>(logger, 'markOpenChat')),
  ),
)

/**
 * The chat page marks the latest conversation whichever it is, while markOpenChat does so only for
 * the open id.
 */
export const userEpics = [
  markOpenChat,
  markSeen({
    page: userStates.chat,
    metric: 'latestConversation',
    lists: [getUserSubscriptions],
  }),
  markSeen({
    page: userStates.home,
    metric: 'latestPriority',
    lists: [getAutoPrioritiesList, getPinnedPrioritiesList],
  }),
]
