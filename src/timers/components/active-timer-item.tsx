/*
 * Draws one timer as a row: the time counted so far, the task and its parent, since when it has
 * run or paused, and the buttons that fit its state. The row keeps no state of its own. Everything
 * is worked out from the model at each render, and each click hands that same model back to the
 * handler from the props.
 */
import { clsx } from 'clsx'
import { Fragment } from 'react'
import { RefusedButtons } from '~/core-components/buttons/refused-buttons'
import { ListItem } from '~/core-components/lists/rows'
import { Refusal } from '~/core-components/marks/refusal'
import { Waiting } from '~/core-components/marks/waiting'
import { Clock } from '~/core-components/page/layout'
import { formatAs } from '~/core-utilities/dates'
import { getItemClass } from '~/core-utilities/item-class'
import { PlaceLine } from '~/projects/components/place-line'
import type { ListItem as Listed } from '~/state/lists/list-state'
import { type ActiveTimer, isOnDevice, isRunning } from '~/timers/active-timer'
import type { TimerDurationStatus } from '~/timers/duration-status'
import { describeElapsedTime, getElapsedTime, getLargestUnits } from '~/timers/elapsed'
import './active-timer-item.css'
import { TimerButtons } from './timer-buttons'

/** The two units that matter most; its title has them all. */
const ActiveTimerCounter = ({ elapsed, isPaused }: { elapsed: number; isPaused: boolean }) => (
  <span
    className={clsx('timer-counter', isPaused && 'timer-paused ActiveTimerCounter_paused')}
    title={describeElapsedTime(elapsed)}
  >
    {getLargestUnits(elapsed).map(([value, letter]) => (
      <Fragment key={letter}>
        <b>{value}</b>
        {letter}{' '}
      </Fragment>
    ))}
  </span>
)

export interface TimerActions {
  /**
   * Also resumes: the row calls it from the button that a paused timer shows in place of pause.
   */
  onStartTimer(timer: ActiveTimer): unknown
  onPauseTimer(timer: ActiveTimer): unknown
  onStopTimer(timer: ActiveTimer): unknown
  /**
   * This and onRemoveTimer are offered only once the timer is stopped, when the row shows
   * RefusedButtons in place of pause and stop.
   */
  onRetryTimer(timer: ActiveTimer): unknown
  onRemoveTimer(timer: ActiveTimer): unknown
}

interface ActiveTimerItemProps extends TimerActions {
  className?: string
  /**
   * Must carry target, startedAt and endedAt as they are now, since the row holds no copy. A
   * change that does not reach the model is not shown.
   */
  model: Listed<ActiveTimer>
  /** The server can be reached. */
  isReached: boolean
  /** Normal without it. All look the same so far. */
  durationStatus?: TimerDurationStatus
  /**
   * Optional like onContextMenu: without a handler the ListItem gets undefined, not a function
   * that does nothing.
   */
  onClick?(event: unknown, timer: ActiveTimer): unknown
  onContextMenu?(event: unknown, timer: ActiveTimer): unknown
}

/** One timer of the member, which counts by itself. */
export const ActiveTimerItem = Clock(
  ({
    className,
    model,
    isReached,
    onClick,
    onContextMenu,
    onStartTimer,
    onPauseTimer,
    onStopTimer,
    onRetryTimer,
    onRemoveTimer,
  }: ActiveTimerItemProps) => {
    // refusal and isStopped are read apart. A refusal replaces the line with the time and the
    // waiting mark, while isStopped alone picks the buttons, so a refused timer that is not
    // stopped still has pause and stop.
    const { target, parentName, startedAt, endedAt, isStopped, refusal } = model
    const isStarted = isRunning(model)
    // The running interval's start or the last pause, not the first start. A timer begun at 9:00,
    // paused at 10:00 and resumed at 10:30 says "Started" with 10:30; paused again at 11:00 it
    // says "Paused" with 11:00.
    const since = isStarted ? startedAt : endedAt
    return (
      <ListItem
        className={clsx('ActiveTimerItem item', getItemClass(model), className)}
        onClick={onClick && ((event) => onClick(event, model))}
        onContextMenu={onContextMenu && ((event) => onContextMenu(event, model))}
      >
        <ActiveTimerCounter elapsed={getElapsedTime(model)} isPaused={!isStarted} />
        <b className="item-name">{target.value}</b>
        <PlaceLine className="ActiveTimerItem__parent" parentName={parentName} />
        <p className="item-line ActiveTimerItem__since">
          {refusal ? (
            <Refusal reason={refusal} />
          ) : (
            <>
              {isStarted ? 'Started: ' : 'Paused: '}
              {since && formatAs.longMoment(since)} {isOnDevice(model, isReached) && <Waiting />}
            </>
          )}
        </p>
        <span className="timer-buttons">
          {isStopped ? (
            <RefusedButtons
              onClickRetry={() => onRetryTimer(model)}
              onClickRemove={() => onRemoveTimer(model)}
            />
          ) : (
            <TimerButtons
              isStarted={isStarted}
              onClickStart={() => onStartTimer(model)}
              onClickPause={() => onPauseTimer(model)}
              onClickStop={() => onStopTimer(model)}
            />
          )}
        </span>
      </ListItem>
    )
  },
  1000,
)
