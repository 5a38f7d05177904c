/*
 * Renders one feed entry as a row with icon, badge, message and date. `tagName` serves as both the
 * badge's class and its text, so an entry without one shows an empty badge.
 */
import { clsx } from 'clsx'
import type { ShownEntry } from '~/activity-feed/feed-entry'
import { ListItem } from '~/core-components/lists/rows'
import { formatAs } from '~/core-utilities/dates'
import './feed-item.css'
import './feed-list.css'

interface FeedItemProps {
  className?: string
  entry: ShownEntry
  /** Without it the row leads nowhere. */
  onSelect?(entry: ShownEntry): void
}

/** What has happened, to what kind of record, and when. */
export function FeedItem({ className, entry, onSelect }: FeedItemProps) {
  const { icon, tagName, message, date } = entry
  const row = (
    <div className={clsx('FeedItem item', !onSelect && 'FeedItem_own', className)}>
      <i className={clsx('icon', icon)} aria-hidden />
      <div className="FeedItem__story">
        <span className={clsx('FeedItem__badge', tagName)}>{tagName}</span>{' '}
        <span className="FeedItem__message selectable">{message}</span>
        <span className="FeedItem__date">{formatAs.moment(date)}</span>
      </div>
    </div>
  )
  // Only a row with `onSelect` is wrapped in a clickable `ListItem`; any other is returned bare,
  // marked `FeedItem_own`.
  return onSelect ? <ListItem onClick={() => onSelect(entry)}>{row}</ListItem> : row
}
