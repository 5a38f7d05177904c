/*
 * Draws the frame of an avatar, with the picture given as children or else the initials on their
 * colour.
 */
import { clsx } from 'clsx'
import type { CSSProperties, ReactNode } from 'react'
import { WHITE } from '~/core-utilities/avatar-colors'
import './avatar.css'

export interface AvatarViewProps {
  className?: string
  /** Of the initials, and of the picture in their place. */
  iconClass?: string
  /**
   * Put on the initials; a picture has to bring its own.
   */
  title?: string | null
  /**
   * More than two characters get a class of their own. They are counted by code point, so a
   * surrogate pair is one.
   */
  avatarText?: string | null
  avatarColor?: string
  avatarFontColor?: string
  /** In px; 40 where none is given. */
  size?: number
  /**
   * Null, false or an empty string brings the initials back.
   */
  children?: ReactNode
}

export const AvatarView = ({
  className,
  iconClass = 'Avatar__icon',
  title,
  avatarText,
  avatarColor,
  avatarFontColor,
  size,
  children,
}: AvatarViewProps) => (
  // Whose it is stands beside it.
  <div
    aria-hidden
    className={clsx('Avatar', className)}
    style={size ? ({ '--avatar-size': `${size}px` } as CSSProperties) : undefined}
  >
    {children || (
      <div
        className={clsx(
          iconClass,
          Array.from(avatarText ?? '').length > 2 && 'long-initials',
          avatarFontColor === WHITE && 'white-initials',
        )}
        style={{ backgroundColor: avatarColor, color: avatarFontColor }}
        title={title ?? undefined}
      >
        {avatarText}
      </div>
    )}
  </div>
)
