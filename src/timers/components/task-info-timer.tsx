/*
 * Shows the member's timer for one task, or a button to start one. The task's id selects which
 * timer is watched in the store; that timer, the host's props and the connection state are joined
 * into the view's props. Clicks take the latest timer and props and pass them to the timer
 * commands, whose effect returns through the watched timer.
 */
import { clsx } from 'clsx'
import { combineLatest, distinctUntilChanged, map, shareReplay, switchMap, take } from 'rxjs'
import { Button } from '~/core-components/buttons/button'
import { TimerPanel } from '~/core-components/marks/timer-panel'
import { Waiting } from '~/core-components/marks/waiting'
import { Clock } from '~/core-components/page/layout'
import { gpsSupported } from '~/core-utilities/device-services/device'
import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import { I18nMessage } from '~/core-utilities/i18n'
import { getId } from '~/core-utilities/links'
import { renderLocationText } from '~/core-utilities/location/location-text'
import { fuse } from '~/state/components/fuse'
import { getIsOnline } from '~/state/server/server-status'
import { canStartTimer } from '~/tasks/task-dates'
import { type ActiveTimer, isOnDevice, isRunning } from '~/timers/active-timer'
import { formatClock, getElapsedTime } from '~/timers/elapsed'
import { buildTimerCommands, type TimedTask, watchTimer } from '~/timers/task-timer'
import { TimerButtons } from './timer-buttons'

interface TaskInfoTimerHost {
  /** Without a status it has not been read yet: its timer is there, but none can be started. */
  task: (TimedTask & { status?: string | null }) | null
  /** Of the task's project or asset. */
  parentName: string | null | undefined
  className?: string
  /** The way to start it or its clock, where they have different places; both without it. */
  part?: 'start' | 'clock'
}

interface TaskInfoTimerProps extends TaskInfoTimerHost {
  timer: ActiveTimer | undefined
  /** The server can be reached. */
  isReached: boolean
  /**
   * Starts a new timer, or resumes the paused one that is shown.
   */
  onClickStart(): void
  onClickPause(): void
  onClickStop(): void
}

/** Where the work is done, as far as the device can tell. */
function describePlace({ locCap, loc, geo }: ActiveTimer) {
  // The text stands in both when no place was ever known and when the trail gives nothing to show.
  return (locCap && renderLocationText(loc, geo)) || '(Not Captured)'
}

/**
 * The classes can add up. Watching without a place so far gives "watching" and "none"; requesting
 * gives "watching" alone, as the search has only begun. A failure is marked only while the timer
 * runs, so a paused one with an error and no place gets just "none".
 */
function getPlaceClass({ gpsStatus, locCap, ...timer }: ActiveTimer) {
  const isWatching = gpsStatus === GpsStatus.WATCHING || gpsStatus === GpsStatus.REQUESTING
  const hasFailed = gpsStatus === GpsStatus.NOT_SUPPORTED || gpsStatus === GpsStatus.ERROR
  return clsx(
    isWatching && 'TaskInfoTimer__location_watching',
    hasFailed && isRunning(timer) && 'TaskInfoTimer__location_error',
    !locCap && gpsStatus !== GpsStatus.REQUESTING && 'TaskInfoTimer__location_none',
  )
}

/**
 * Where the device has no GPS, both the place and the locating mark are off, whatever gpsStatus
 * says.
 */
const RunningTimer = Clock(
  ({
    timer,
    isReached,
    className,
    ...on
  }: Omit<TaskInfoTimerProps, 'timer'> & { timer: ActiveTimer }) => (
    <TimerPanel
      className={clsx('TaskInfoTimer', className)}
      isRunning={isRunning(timer)}
      clock={formatClock(getElapsedTime(timer))}
      place={gpsSupported() && describePlace(timer)}
      placeClassName={getPlaceClass(timer)}
      unsent={isOnDevice(timer, isReached) && <Waiting />}
      isLocating={gpsSupported() && timer.gpsStatus === GpsStatus.REQUESTING}
    >
      <TimerButtons isStarted={isRunning(timer)} {...on} />
    </TimerPanel>
  ),
  1000,
)

export const TaskInfoTimerView = ({ timer, part, ...props }: TaskInfoTimerProps) => {
  // "clock" needs a timer and "start" needs there to be none. With a timer, "start" gives false
  // !== true and draws nothing, while "clock" gives true !== true and goes on. A host can thus
  // place both parts, and just one of them can show.
  if (part && (part === 'clock') !== Boolean(timer)) return null
  // Comes before the check of the status, so a timer that exists can still be paused or stopped
  // when the status is not read yet or no longer allows a start.
  if (timer) return <RunningTimer timer={timer} {...props} />
  if (!props.task?.status || !canStartTimer(props.task.status)) return null
  return (
    <div className={clsx('TaskInfoTimer TaskInfoTimer_stopped', props.className)}>
      <Button
        className="button button-small"
        label={<I18nMessage message="timers.start.label" />}
        onClick={props.onClickStart}
      />
    </div>
  )
}

/** The member's own timer of a task: starts, pauses and stops it. */
export const TaskInfoTimer = fuse<TaskInfoTimerHost, TaskInfoTimerProps>(
  (state$, dispatch) => (props$) => {
    // Tasks are compared by id, so a fresh object for the same task does not restart the watch,
    // while another id drops the old task's timer. Sharing lets the view and the clicks use one
    // subscription, and the replay gives a click the current timer at once.
    const timer$ = props$.pipe(
      map(({ task }) => task),
      distinctUntilChanged((a, b) => getId(a) === getId(b)),
      switchMap((task) => watchTimer(state$, task)),
      shareReplay({ bufferSize: 1, refCount: true }),
    )
    // Reads the timer and props when the click comes, so the handlers can be built once and are
    // never stale. Without take(1), each later change of either would run the command again.
    const act =
      (work: (timer: ActiveTimer | undefined, props: TaskInfoTimerHost) => unknown) => () =>
        void combineLatest([timer$, props$])
          .pipe(take(1))
          .subscribe(([timer, props]) => work(timer, props))
    const { start, pause, stop } = buildTimerCommands(dispatch)
    // The timer goes along with the start because the same handler serves the resume button.
    const handlers = {
      onClickStart: act((timer, { task, parentName }) => start(task, parentName, timer)),
      onClickPause: act(pause),
      onClickStop: act(stop),
    }
    const isReached$ = state$.pipe(map(getIsOnline), distinctUntilChanged())
    // Nothing is emitted until all three have a value; an undefined timer counts as one and leads
    // to the start button.
    return combineLatest([props$, timer$, isReached$]).pipe(
      map(([props, timer, isReached]) => ({ ...props, timer, isReached, ...handlers })),
    )
  },
)(TaskInfoTimerView)
