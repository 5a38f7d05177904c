import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import './folded-text.css'

interface FoldedTextProps {
  className?: string
  label?: ReactNode
  isExpanded: boolean
  /** The button is there where it has a handler. */
  onToggle?(event: MouseEvent): unknown
  expandLabel?: ReactNode
  collapseLabel?: ReactNode
  children: ReactNode
}

/** A long text, of which two lines show until somebody wants the rest. */
export const FoldedText = ({
  className,
  label,
  isExpanded,
  onToggle,
  expandLabel,
  collapseLabel,
  children,
}: FoldedTextProps) => (
  <div className={clsx('FoldedText', className)}>
    {label && <span className="label">{label}</span>}
    <p className={clsx('folded-text', isExpanded && 'folded-text-open')}>{children}</p>
    {onToggle && (
      <Button
        className="FoldedText__toggle button button-clear button-small"
        label={isExpanded ? collapseLabel : expandLabel}
        aria-expanded={isExpanded}
        onClick={onToggle}
      />
    )}
  </div>
)
