import { AvatarColors } from '~/core-utilities/avatar-colors'
import type { RecordLink } from '~/core-utilities/links'
import { abbreviate } from '~/core-utilities/lists'
import { Avatar } from './avatar'
import { AvatarImage } from './avatar-image'

/** What lists tell of the avatar of a person, a team, an organization or an asset. */
export interface AvatarRecord {
  name?: string
  /** The index of its colour. */
  avc?: number
  /** The address of its picture, or the link to it. */
  avatar?: ({ url?: string } & Partial<RecordLink>) | null
}

interface RecordAvatarProps {
  model?: AvatarRecord | null
  className?: string
  /** By default the first letter of the name. */
  initials?: string
  /** In pixels, as wide as high. */
  size: number
  /** The size of the picture that is asked for. */
  targetSize?: number
}

/** The avatar of a record as a list holds it. */
export const RecordAvatar = ({
  model,
  className,
  initials = abbreviate(model?.name) || '-',
  size,
  targetSize = size,
}: RecordAvatarProps) => {
  const { avc, avatar } = model ?? {}
  const color = AvatarColors.getColor(avc)
  const fontColor = AvatarColors.getFontColor(avc)
  const frame = {
    className,
    displayWidth: size,
    displayHeight: size,
    targetWidth: targetSize,
    targetHeight: targetSize,
  }
  if (avatar?.id && !avatar.url) {
    const face = {
      avatar,
      getAvatarInitials: () => initials,
      getAvatarColor: () => color,
      getAvatarFontColor: () => fontColor,
    }
    return <Avatar {...frame} model={face} cropTarget />
  }
  return (
    <AvatarImage
      {...frame}
      avatarInitials={initials}
      avatarColor={color}
      avatarFontColor={fontColor}
      url={avatar?.url}
    />
  )
}
