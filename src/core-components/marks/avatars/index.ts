export {
  AvatarColors,
  AvatarGradientColors,
  getGradientColor,
} from '~/core-utilities/avatar-colors'
export { Avatar, type AvatarModel } from './avatar'
export { AvatarImage } from './avatar-image'
export { AvatarView } from './avatar-view'
export { Picture } from './picture'
export { type DomainImageProps, type ImageProps, pictures } from './pictures'
export { type AvatarRecord, RecordAvatar } from './record-avatar'
