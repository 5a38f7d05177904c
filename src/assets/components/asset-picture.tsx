/*
 * Shows an asset's picture, cropped to one of two fixed sizes, or an icon on a gradient derived
 * from `avc`. The class name picks the size and also names the placeholder's class.
 */
import type { AssetRecord } from '~/assets/asset-record'
import { getGradientColor, pictures } from '~/core-components/marks/avatars'
import { SvgIcon } from '~/core-components/marks/icons'
import './asset-picture.css'

/**
 * The keys double as CSS classes. The target exceeds the display size, 600 by 240 for 300 by 120.
 */
const SIZES = {
  AssetCard__image: { displayWidth: 300, displayHeight: 120, targetWidth: 600, targetHeight: 240 },
  AssetCard__smallImage: { displayWidth: 32, displayHeight: 32, targetWidth: 44, targetHeight: 44 },
}

interface AssetPictureProps {
  asset: AssetRecord
  className: keyof typeof SIZES
}

/** What an asset looks like; without a picture its own colours. */
export function AssetPicture({ asset: { avatar, avc }, className }: AssetPictureProps) {
  // Read at each render, so an `Image` set after this module loads is still found.
  const { Image } = pictures
  const backgroundImage = `linear-gradient(to top right, ${getGradientColor(avc)})`
  const placeholder = (
    <div className={`${className}Placeholder`} style={{ backgroundImage }}>
      <SvgIcon icon="Asset" />
    </div>
  )
  // The same placeholder is also the image's fallback.
  if (!Image || !avatar?.url) return placeholder
  return (
    <Image
      crop
      className={className}
      url={avatar.url}
      fallback={placeholder}
      {...SIZES[className]}
    />
  )
}
