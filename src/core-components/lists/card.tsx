import { clsx } from 'clsx'
import type { ReactNode } from 'react'

interface CardProps {
  /** Also the schedule state of what the card shows: "past_due" and "imminent" leave a mark. */
  className?: string
  /** Tooltip of the words. */
  title?: string
  /** The picture at the top. */
  cover?: ReactNode
  /** Before the name: a status, an avatar. */
  lead?: ReactNode
  name?: ReactNode
  /** A quiet line right under the name, beside `lead`. */
  line?: ReactNode
  /** After the name: the button with the options, or an arrow where the card leads on. */
  action?: ReactNode
  text?: ReactNode
  /** Further lines. */
  children?: ReactNode
  /** The status and the counts. */
  foot?: ReactNode
  /** The names of data tags. */
  tags?: readonly string[]
}

/** The face of a card, which a `ListItem` around it lets be pressed. */
export const Card = ({
  className,
  title,
  cover,
  lead,
  name,
  line,
  action,
  text,
  children,
  foot,
  tags,
}: CardProps) => (
  <div className={clsx('card', className)}>
    {cover && <div className="card-cover">{cover}</div>}
    <div className="card-head">
      {lead}
      <div className="card-title" title={title}>
        <h3 className="card-name">{name}</h3>
        {line && <p className="item-line">{line}</p>}
      </div>
      {action}
    </div>
    {text && <p className="card-text">{text}</p>}
    {children}
    {foot && <div className="card-foot">{foot}</div>}
    {tags && tags.length > 0 && (
      <p className="card-tags">{tags.map((tag) => `#${tag}`).join(', ')}</p>
    )}
  </div>
)
