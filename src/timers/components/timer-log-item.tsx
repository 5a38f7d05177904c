/*
 * Draws one entry of a task's working time: the worker, start, end, duration and, if known, the
 * place. An entry without an end is still going on, so its duration runs up to the server's
 * present time and grows at each new render; nothing in here makes it render again.
 */
import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { SvgIcon } from '~/core-components/marks/icons'
import { formatAs } from '~/core-utilities/dates'
import { I18nMessage } from '~/core-utilities/i18n'
import { renderLocationText } from '~/core-utilities/location/location-text'
import { serverNow } from '~/core-utilities/server-time'
import type { MessageKey } from '~/i18n/en'
import { PeopleItem } from '~/personnel/components/people-item'
import { formatDuration, HOUR, MINUTE } from '~/timers/elapsed'
import type { TimeEntry } from '~/timers/time-entry'

/**
 * Says how to read the figures beside it. With 90 minutes the title is "hours : minutes"; exactly
 * 24 hours already counts as days.
 */
function describeUnits(duration: number) {
  if (duration < MINUTE) return 'Less than 1 minute'
  return duration < 24 * HOUR ? 'hours : minutes' : 'days : hours : minutes'
}

interface CellProps {
  className?: string
  label: MessageKey
  /**
   * Shown on hover over the whole cell, label included.
   */
  title?: string
  children: ReactNode
}

/** On narrow windows each value has its label with it. */
const Cell = ({ className, label, title, children }: CellProps) => (
  <div className={clsx('TimerLogItem__cell', className)} title={title}>
    <span className="label">
      <I18nMessage message={label} />
    </span>
    <span>{children}</span>
  </div>
)

interface TimerLogItemProps {
  className?: string
  model: TimeEntry
}

/** Who worked when, for how long and where. */
export function TimerLogItem({ className, model }: TimerLogItemProps) {
  const { by, byName, start, end, isPreview, locCap, loc, geo } = model
  // Only a missing end is replaced by now. A start slightly ahead of the server's time would give
  // a negative duration, such as -2000, and is shown as 0.
  const duration = Math.max(0, (end ?? serverNow()) - start)
  // A linked person counts only with a name. Otherwise byName makes a minimal record for
  // PeopleItem to draw, and with neither the null label is shown.
  const worker = by?.name ? by : byName && { id: '', collection: 'personnel', name: byName }
  // Falsy without a captured place or without text for it, and then the cell is left out
  // altogether.
  const place = locCap && renderLocationText(loc, geo)
  return (
    <div className={clsx('TimerLogItem', isPreview && 'TimerLogItem_offline', className)}>
      <div className="TimerLogItem__worker">
        <PeopleItem
          model={worker || null}
          isSimple
          avatarImageWidth={40}
          nullLabel="tasks.properties.assignedTo.null.message"
        />
        {isPreview && <SvgIcon icon="Warning" title="Not stored yet" />}
      </div>
      <Cell label="timers.feed.started.label">{formatAs.time(start)}</Cell>
      <Cell label="timers.feed.ended.label">
        {typeof end === 'number' ? formatAs.time(end) : '--'}
      </Cell>
      <Cell label="timers.feed.duration.label" title={describeUnits(duration)}>
        <b>{formatDuration(duration)}</b>
      </Cell>
      {place && (
        <Cell className="TimerLogItem__place" label="timers.feed.location.label">
          {place}
        </Cell>
      )}
    </div>
  )
}
