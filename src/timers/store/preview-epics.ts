/*
 * Keeps an open task log in step with the active timers by merging maps of changed entries into it
 * through loadSuccess. One epic reacts to timer and position actions and rebuilds the previews of
 * unlogged intervals; the other reacts to a successful sync and swaps one timer's previews for
 * logged entries. Both run only between initList and destroyList, read log and timers afresh from
 * the store at each emission, and keep no state of their own. In a change map, null under an id
 * takes that entry out.
 */
import { catchError, filter, map, type Observable, switchMap, takeUntil } from 'rxjs'
import { extractLocation } from '~/core-utilities/location/position-trail'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { updatePosition } from '~/settings/tracking/actions'
import { ofType, type ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic, EpicStore } from '~/state/epics/epic'
import type { ReduxObservableListActions } from '~/state/lists/list-actions'
import type { ItemChanges, ItemMap, ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import type { ActiveTimer } from '~/timers/active-timer'
import type { Interval } from '~/timers/intervals'
import { logger } from '~/timers/logger'
import type { TimeEntry } from '~/timers/time-entry'
import { pauseTimer, startTimer, stopTimer } from './actions'
import { reduxList as activeTimersList } from './active-timers-list'
import { findAllByTarget, getActiveTimers } from './selectors'

/**
 * In milliseconds. The first action is shown at once and later ones wait for the window to end: a
 * pause 1000 ms after the start appears at 2500 ms.
 */
const PREVIEW_INTERVAL = 2500

interface PreviewOptions {
  /** Of the tasks whose log it is. */
  targetCollection: string
  /**
   * Must select the same list whose actions the constructor gets, since changes are worked out
   * from this log and loaded through those actions.
   */
  getState(state: RootState): ReduxObservableListState<TimeEntry>
}

type Log = ItemMap<TimeEntry>

const isUnlogged = ({ id }: Interval) => id === undefined

/** A preview until the server has logged the interval; then its own entry, which the next sync completes. */
const toEntry = (timer: ActiveTimer, interval: Interval, log: Log): TimeEntry & { id: string } => {
  // The preview id is built from the start, so a later rebuild replaces the row instead of adding
  // a second: start 1000 gives preview-1000 both before and after the pause. For a logged interval
  // the known entry is spread over byName, then start, end and place come from the timer. If the
  // log lacks that id, nothing is spread and 'Me' remains.
  const { id, start, end } = interval
  return {
    byName: 'Me',
    ...(id === undefined
      ? { id: `preview-${start}`, requestId: timer.id ?? timer.requestId, isPreview: true }
      : { ...log[id], id }),
    start,
    end,
    locCap: timer.locCap,
    loc: extractLocation(timer.loc, start, end),
  }
}

const toEntries = (
  timers: readonly ActiveTimer[],
  log: Log,
  isMeant = (_: Interval) => true,
): Log =>
  Object.fromEntries(
    timers.flatMap((timer) =>
      timer.intervals
        .filter(isMeant)
        .map((interval) => toEntry(timer, interval, log))
        .map((entry) => [entry.id, entry]),
    ),
  )

/** Shows the member's own work in the log of the open task before the server has logged it. */
export class PreviewTimerLogEpics extends AbstractEpics {
  constructor(
    private readonly actions: ReduxObservableListActions<TimeEntry>,
    private readonly options: PreviewOptions,
  ) {
    super({ logger })
    this.addEpics([this.previewLogEpic, this.unpreviewLogEpic])
  }

  /** Takes the previews of one timer out of a log, or without a timer all of them. */
  static getPreviewIds(logList: ItemMap<TimeEntry>, requestId?: string, itemId?: string) {
    // With neither id given, each preview in the log is meant; entries without isPreview are left
    // alone in both cases.
    const isAll = !requestId && !itemId
    // A preview carries the timer's id if it had one when the preview was made, else its request
    // id, so both are compared.
    const isMeant = (entry: TimeEntry) =>
      entry.isPreview && (isAll || [requestId, itemId].includes(entry.requestId))
    const meant = Object.entries(logList).filter(([, entry]) => isMeant(entry))
    return Object.fromEntries(meant.map(([id]) => [id, null])) as ItemChanges<TimeEntry>
  }

  previewLogEpic: Epic = (action$, store) =>
    this.whileOpen(action$, (taskId) =>
      action$.pipe(
        ofType(startTimer, pauseTimer, stopTimer, updatePosition),
        throttleEnds<ReduxAction>(PREVIEW_INTERVAL),
        map(() => {
          // Read after the throttle, so the emission that ends a window sees the latest intervals.
          // Removals are spread first: a preview that is still due overwrites its own null, while
          // one whose interval has been logged meanwhile keeps the null and goes.
          const { log, timers } = this.read(store, taskId)
          return {
            ...PreviewTimerLogEpics.getPreviewIds(log),
            ...toEntries(timers, log, isUnlogged),
          }
        }),
      ),
    ).pipe(catchError(epicErrorHandler(logger, 'previewLogEpic')))

  /** What was changed while the server took a timer in stays a preview. */
  unpreviewLogEpic: Epic = (action$, store) =>
    this.whileOpen(action$, (taskId) =>
      action$.pipe(
        ofType(activeTimersList.actions.updateSyncStatus),
        filter(
          ({ payload: { id, requestId, syncStatus } }) =>
            syncStatus === SyncStatus.SUCCESS && Boolean(id ?? requestId),
        ),
        map(({ payload: { id, requestId } }) => {
          const { log, timers } = this.read(store, taskId)
          // The answer's id is already in the timers list at this point, which is why the timer
          // can be found by it.
          const stored = timers.filter((timer) => timer.id === id)
          // No filter is passed to toEntries, so logged intervals are written under their server
          // ids and unlogged ones come back as previews.
          return {
            ...PreviewTimerLogEpics.getPreviewIds(log, requestId, id),
            ...toEntries(stored, log),
          }
        }),
      ),
    ).pipe(catchError(epicErrorHandler(logger, 'unpreviewLogEpic')))

  private read(store: EpicStore, taskId: string) {
    const state = store.getState()
    const { targetCollection, getState } = this.options
    return {
      log: getState(state).list,
      timers: findAllByTarget(targetCollection, taskId, getActiveTimers(state).list),
    }
  }

  private whileOpen(
    action$: Observable<ReduxAction>,
    work: (taskId: string) => Observable<ItemChanges<TimeEntry>>,
  ) {
    // switchMap drops the work for the former task when another log opens. takeUntil sits inside
    // it, so destroyList ends only the current work; on the outer stream it would end the epic for
    // good. Empty change maps are dropped, so they cause no loadSuccess.
    const { initList, destroyList, loadSuccess } = this.actions
    return action$.pipe(
      ofType(initList),
      switchMap(({ payload: { parentId = '' } }) =>
        work(parentId).pipe(
          filter((list) => Object.keys(list).length > 0),
          map((list) => loadSuccess({ list }, { parentId })),
          takeUntil(action$.pipe(ofType(destroyList))),
        ),
      ),
    )
  }
}
