export { getIcon } from './file-icons'
export { IconView as Icon } from './icon'
export { icons, type SvgIconName, SvgIcons } from './icons'
export { SvgIcon } from './svg-icon'
