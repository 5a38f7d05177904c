import { clsx } from 'clsx'
import type { ReactNode } from 'react'

interface RowProps {
  /** Also the schedule state of what the row shows: "past_due" and "imminent" leave a mark. */
  className?: string
  /** Tooltip of the words. */
  title?: string
  /** A status, a picture or an icon, in a slot of 40 px. */
  lead?: ReactNode
  name?: ReactNode
  /** The quiet second line. */
  line?: ReactNode
  /** On a phone it leads the second line. */
  count?: ReactNode
  /** At the right end. */
  trail?: ReactNode
  /** Further lines. */
  children?: ReactNode
}

/**
 * The face of a row, which a `ListItem` around it lets be pressed. Rows of one line are lower;
 * "double-line" gives one of them the height of the others.
 */
export const Row = ({ className, title, lead, name, line, count, trail, children }: RowProps) => (
  <div className={clsx('item', (line || children) && 'double-line', className)}>
    {lead && <div className="item-lead">{lead}</div>}
    <div className="item-text" title={title}>
      <b className="item-name">{name}</b>
      {line && <p className="item-line">{line}</p>}
      {children}
    </div>
    {count && <div className="item-count">{count}</div>}
    {trail && <div className="item-trail">{trail}</div>}
  </div>
)
