import type { CSSProperties } from 'react'
import { getIcon } from './file-icons'
import { icons, type SvgIconName } from './icons'

interface SvgIconProps {
  className?: string
  style?: CSSProperties
  title?: string
  icon?: SvgIconName
  /** Shows the picture that stands for the file in place of an icon. */
  isFile?: boolean
  filename?: string
}

const getPicture = ({ icon, isFile, filename }: SvgIconProps) =>
  isFile ? getIcon(filename) : icon && icons[icon]

/**
 * A picture as high as the text beside it, unless its class says otherwise. Screen readers and
 * tooltips tell a title or the name of a file, but not the name of an icon.
 */
export const SvgIcon = (props: SvgIconProps) => {
  const title = props.title || props.filename
  return (
    <svg
      className={props.className}
      style={props.style}
      width="1em"
      height="1em"
      viewBox="0 0 1024 1024"
      role="img"
      aria-hidden={!title}
      pointerEvents={title ? undefined : 'none'}
    >
      <title>{title || props.icon}</title>
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the pictures come from the app's own tables */}
      <g dangerouslySetInnerHTML={{ __html: getPicture(props) ?? '' }} />
    </svg>
  )
}
