import { type ImageProps, isPlainAddress, pictures } from './pictures'

/** A picture by its address. One on the server shows once the files have brought their component. */
export const Picture = (props: ImageProps) => {
  const { className, title, url, displayWidth, displayHeight, targetWidth, targetHeight } = props
  if (pictures.Image) return <pictures.Image {...props} />
  if (!isPlainAddress(url)) return null
  return (
    <img
      className={className}
      title={title}
      alt=""
      src={url}
      width={displayWidth || targetWidth}
      height={displayHeight || targetHeight}
    />
  )
}
