export {
  AvatarColors,
  AvatarGradientColors,
  getGradientColor,
} from '~/core-utilities/avatar-colors'
export { Avatar } from './avatar'
export { AvatarImage } from './avatar-image'
export { AvatarView } from './avatar-view'
export { Picture } from './picture'
export { pictures } from './pictures'
export { type AvatarRecord, RecordAvatar } from './record-avatar'
