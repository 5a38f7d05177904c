import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'

interface DetailPanelProps {
  className?: string
  name: ReactNode
  /** What it belongs to, where its name does not tell that. */
  place?: ReactNode
  /** The status, where it can be changed, and the chat. */
  status?: ReactNode
  /** The button is there where it has a handler. */
  onClickEdit?(event: MouseEvent): unknown
  editLabel?: ReactNode
  /** Beside the panel where there is room, else below it. */
  aside?: ReactNode
  /** Facts and texts. */
  children?: ReactNode
  /** The buttons for the record. */
  actions?: ReactNode
}

/** The head of a record's page: what it is, where it stands and what can be done with it. */
export const DetailPanel = ({
  className,
  name,
  place,
  status,
  onClickEdit,
  editLabel,
  aside,
  children,
  actions,
}: DetailPanelProps) => (
  <section className={clsx('detail', className)}>
    <h2 className="detail-name">{name}</h2>
    {place}
    {(status || onClickEdit) && (
      <div className="detail-status">
        {status}
        {onClickEdit && (
          <Button
            className="detail-edit button button-clear button-small"
            label={editLabel}
            onClick={onClickEdit}
          />
        )}
      </div>
    )}
    {children}
    {aside && <div className="detail-aside">{aside}</div>}
    {actions && <div className="action-row">{actions}</div>}
  </section>
)
