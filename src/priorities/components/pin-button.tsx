/*
 * Draws a toggle button whose look runs ahead of the stored state. The icon, the pressed state and
 * the class follow the state being moved to, while the title names the step under way. It keeps no
 * state itself: the parent passes both flags and handles the press.
 */
import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import './pin-button.css'

interface PinTexts {
  pinIconTitle?: string
  pinningIconTitle?: string
  unpinIconTitle?: string
  unpinningIconTitle?: string
}

interface PinButtonProps extends PinTexts {
  className?: string
  isPinned?: boolean
  /** On its way to the other state, which it shows already. */
  isPinning?: boolean
  onClick(event: MouseEvent): unknown
}

/** Keeps something on the member's own home. Lists translate its texts once for all their rows. */
export const PinButton = ({
  className,
  isPinned,
  isPinning,
  onClick,
  ...texts
}: PinButtonProps) => {
  // The flags differ exactly when the button should look pinned. A pinned item on its way off has
  // true and true, so it looks unpinned; an unpinned one on its way on has false and true, so it
  // looks pinned. Boolean() makes a missing flag count as false.
  const looksPinned = Boolean(isPinned) !== Boolean(isPinning)
  const pinTitle = isPinning ? texts.pinningIconTitle : texts.pinIconTitle
  // The title goes by isPinned and not by the look: while a pinned item is being taken off, the
  // icon is already empty and the title is unpinningIconTitle.
  const unpinTitle = isPinning ? texts.unpinningIconTitle : texts.unpinIconTitle
  return (
    <IconButton
      className={clsx('PinButton', looksPinned && 'PinButton__pin_pinned', className)}
      icon={looksPinned ? 'PinFull' : 'Pin'}
      title={isPinned ? unpinTitle : pinTitle}
      aria-pressed={looksPinned}
      onClick={onClick}
    />
  )
}

PinButton.messages = [
  { code: 'icon.pin.title', prop: 'pinIconTitle' },
  { code: 'icon.pinning.title', prop: 'pinningIconTitle' },
  { code: 'icon.unpin.title', prop: 'unpinIconTitle' },
  { code: 'icon.unpinning.title', prop: 'unpinningIconTitle' },
] as const
// UserPin picks the button's texts out of its own props by these names, so a new entry in messages
// reaches the button with no further change.
PinButton.messageProps = PinButton.messages.map(({ prop }) => prop)
