import type { CSSProperties } from 'react'
import { icons, type SvgIconName } from './icons'

interface SvgIconProps {
  className?: string
  style?: CSSProperties
  title?: string
  icon?: SvgIconName
}

/** A built-in icon, as high as the text beside it unless its class says otherwise. */
export const SvgIcon = ({ className, style, title, icon }: SvgIconProps) => (
  <svg
    className={className}
    style={style}
    width="1em"
    height="1em"
    viewBox="0 0 1024 1024"
    role="img"
  >
    <title>{title || icon}</title>
    {icon && (
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the pictures come from the app's own tables
      <g dangerouslySetInnerHTML={{ __html: icons[icon] }} />
    )}
  </svg>
)
