/*
 * Lays a picture over nothing more than a known address: Picture goes into AvatarView as its
 * child, and without one the view draws the initials.
 */
import { AvatarView, type AvatarViewProps } from './avatar-view'
import { Picture } from './picture'
import { type ImageProps, isPlainAddress, pictures } from './pictures'

interface AvatarImageProps
  extends Omit<AvatarViewProps, 'avatarText' | 'children'>,
    Omit<ImageProps, 'url' | 'title' | 'crop'> {
  avatarInitials?: string | null
  /**
   * Null or empty leaves the initials. An address that isn't plain is drawn once pictures.Image
   * has been supplied.
   */
  url?: string | null
}

/** The avatar of a record whose picture, initials and colours are known. */
export const AvatarImage = ({
  className,
  iconClass = 'Avatar__icon',
  title,
  avatarInitials,
  avatarColor,
  avatarFontColor,
  url,
  ...size
}: AvatarImageProps) => (
  <AvatarView
    className={className}
    iconClass={iconClass}
    title={title}
    avatarText={avatarInitials}
    avatarColor={avatarColor}
    avatarFontColor={avatarFontColor}
    size={size.displayWidth ?? size.targetWidth}
  >
    {url && (pictures.Image || isPlainAddress(url)) && (
      <Picture {...size} crop className={iconClass} title={title ?? undefined} url={url} />
    )}
  </AvatarView>
)
