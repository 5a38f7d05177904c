import type { ReactNode } from 'react'
import { SvgIcon, type SvgIconName } from './icons'

interface IconTextProps {
  icon: SvgIconName
  /** Says what the number means, where an icon alone does. */
  title?: string
  children: ReactNode
}

/** A few words or a count with the icon that tells what they are about. */
export const IconText = ({ icon, title, children }: IconTextProps) => (
  <span className="icon-text" title={title}>
    <SvgIcon icon={icon} />
    {children}
  </span>
)
