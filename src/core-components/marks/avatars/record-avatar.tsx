import { AvatarColors } from '~/core-utilities/avatar-colors'
import { abbreviate } from '~/core-utilities/lists'
import { AvatarImage } from './avatar-image'

/** What lists tell of the avatar of a person, a team, an organization or an asset. */
export interface AvatarRecord {
  name?: string
  /** The index of its colour. */
  avc?: number
  avatar?: { url?: string } | null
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
}: RecordAvatarProps) => (
  <AvatarImage
    className={className}
    avatarInitials={initials}
    avatarColor={AvatarColors.getColor(model?.avc)}
    avatarFontColor={AvatarColors.getFontColor(model?.avc)}
    url={model?.avatar?.url}
    displayWidth={size}
    displayHeight={size}
    targetWidth={targetSize}
    targetHeight={targetSize}
  />
)
