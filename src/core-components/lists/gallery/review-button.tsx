import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import type { ButtonState } from '~/core-components/enums'
import './review-button.css'

interface ReviewButtonProps {
  /** What the button makes of a file. */
  verdict: 'approved' | 'rejected'
  /** The file has that status already: the button takes it back. */
  isActive?: boolean
  /** How its command stands. */
  mode: ButtonState
  disabled?: boolean
  startLabel: string
  activeLabel: string
  revertLabel: string
  successLabel: string
  /** After a second press, which keeps a glove from judging by mistake. */
  onSelect(event: MouseEvent<HTMLButtonElement>): void
}

export const ReviewButton = ({
  verdict,
  isActive,
  mode,
  disabled,
  startLabel,
  activeLabel,
  revertLabel,
  successLabel,
  onSelect,
}: ReviewButtonProps) => (
  <StatefulButton
    usePropState
    useConfirmation
    mode={mode}
    disabled={disabled}
    buttonClassName="ReviewButton"
    frontClassName="ReviewButton__face"
    backClassName="ReviewButton__face"
    startClassName={clsx('StatefulButton_plain', isActive && `ReviewButton_${verdict}`)}
    confirmClassName={isActive ? 'StatefulButton_plain' : undefined}
    startLabel={isActive ? activeLabel : startLabel}
    confirmLabel={isActive ? revertLabel : undefined}
    successLabel={successLabel}
    onClick={onSelect}
  />
)
