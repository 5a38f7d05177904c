import { clsx } from 'clsx'
import type { MouseEventHandler, ReactNode } from 'react'
import { pressable } from '~/core-components/buttons/pressable'
import './labeled-block.css'

interface LabeledBlockProps {
  className?: string
  contentClassName?: string
  label?: string
  onClick?: MouseEventHandler<HTMLElement>
  children?: ReactNode
}

/** A value under its label. What can be pressed is underlined. */
export const LabeledBlockView = ({
  className = '',
  contentClassName,
  label,
  onClick,
  children,
}: LabeledBlockProps) => (
  // biome-ignore lint/a11y: `pressable` gives it a role and a key wherever it can be pressed
  <div
    {...pressable(Boolean(onClick))}
    className={clsx('LabeledBlock fact', className)}
    onClick={onClick}
  >
    <div className="LabeledBlock__label label">{label}</div>
    <div className={clsx('LabeledBlock__content fact-value', contentClassName)}>{children}</div>
  </div>
)
