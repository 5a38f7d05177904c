import type { PictureSize } from '~/core-components/marks/avatars/pictures'

const inPixels = (size?: number) => (size ? `${size}px` : undefined)

/** How large a picture is shown: the size asked of the server serves where no other is given. */
export const getStyle = ({
  displayWidth,
  displayHeight,
  targetWidth,
  targetHeight,
}: PictureSize) => ({
  width: inPixels(displayWidth || targetWidth),
  height: inPixels(displayHeight || targetHeight),
})
