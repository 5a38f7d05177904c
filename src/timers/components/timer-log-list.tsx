/*
 * Shows a task's time entries under date headings, with a head row of column labels. The rows
 * arrive ready, headings already among the entries, and are drawn in the given order; nothing is
 * sorted or grouped here. Clock stands outermost with MINUTE as its interval, so entries without
 * an end work out their duration anew, while I18nComponent inside it supplies the labels.
 */
import { clsx } from 'clsx'
import { DATE_HEADER, DateHeader, type DateHeaderItem, TODAY } from '~/core-components/entry/dates'
import { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { Clock } from '~/core-components/page/layout'
import { I18nComponent } from '~/core-utilities/i18n'
import { MINUTE } from '~/timers/elapsed'
import type { TimeEntry } from '~/timers/time-entry'
import { TimerLogItem } from './timer-log-item'
import './timer-log-list.css'

/**
 * Both kinds share one array and use their id as the React key, so no heading may have the id of
 * an entry.
 */
export type TimerLogRow = TimeEntry | DateHeaderItem

interface TimerLogListProps {
  className?: string
  itemClassName?: string
  list?: readonly TimerLogRow[]
  /**
   * SUCCESS with an empty list is turned into NO_DATA. Other modes stand as given, so an empty
   * list that has not succeeded does not claim that there is nothing.
   */
  mode?: ViewMode
  onLoadMore?(): void
  /**
   * This and the labels below come from the codes at the end, not from the caller.
   */
  placeholderTitle: string
  /**
   * Takes the place of the TODAY marker in a heading; other dates are passed on as they are.
   */
  todayLabel: string
  workerLabel: string
  startedLabel: string
  endedLabel: string
  durationLabel: string
  locationLabel: string
}

/**
 * The "in" check comes first because TypeScript lets type be read on this union only after it.
 */
const isHeader = (row: TimerLogRow): row is DateHeaderItem =>
  'type' in row && row.type === DATE_HEADER

/** The working time of a task, day by day. What still goes on counts by the minute. */
export const TimerLogList = Clock(
  I18nComponent(
    ({
      className,
      itemClassName,
      list = [],
      mode = ViewMode.SUCCESS,
      onLoadMore,
      placeholderTitle,
      todayLabel,
      ...labels
    }: TimerLogListProps) => (
      <List
        className={clsx('TimerLogList', className)}
        transitionGroupClass="list list-framed"
        mode={mode === ViewMode.SUCCESS && !list.length ? ViewMode.NO_DATA : mode}
        onLoadMore={onLoadMore}
        noDataLabel={placeholderTitle}
        noDataHint="timers.none.message"
      >
        {list.length > 0 && (
          <div key="head" className="TimerLogList__head">
            <span>{labels.workerLabel}</span>
            <span>{labels.startedLabel}</span>
            <span>{labels.endedLabel}</span>
            <span>{labels.durationLabel}</span>
            <span>{labels.locationLabel}</span>
          </div>
        )}
        {list.map((row) =>
          isHeader(row) ? (
            <DateHeader key={row.id} date={row.date === TODAY ? todayLabel : row.date} />
          ) : (
            <TimerLogItem key={row.id} className={itemClassName} model={row} />
          ),
        )}
      </List>
    ),
    [
      { code: 'timers.feed.placeholder.label', prop: 'placeholderTitle' },
      { code: 'timers.feed.today.label', prop: 'todayLabel' },
      { code: 'timers.feed.worker.label', prop: 'workerLabel' },
      { code: 'timers.feed.started.label', prop: 'startedLabel' },
      { code: 'timers.feed.ended.label', prop: 'endedLabel' },
      { code: 'timers.feed.duration.label', prop: 'durationLabel' },
      { code: 'timers.feed.location.label', prop: 'locationLabel' },
    ],
  ),
  MINUTE,
)
