/** A smaller form of a picture that the gateway has made. */
interface Preview {
  w: number
  h: number
  /** Of the stored object. */
  name?: string
}

/** By preview id. Whole-number ids come back from the database as a list with holes. */
export type Previews = Record<string, Preview | null> | (Preview | null)[]

export interface PictureSizes {
  md?: { ImageWidth?: number; ImageHeight?: number } | null
  /** Cut to size; for requests of the type "crop". */
  tb?: Previews | null
  pv?: Previews | null
}

export interface ThumbnailOptions {
  /** In pixels. */
  targetWidth: number
  targetHeight: number
  /** "crop" for thumbnails, anything else for previews. */
  type: string
}

export const REQUEST_FULL_IMAGE = 'full-image'

export interface ChosenPreview {
  id: string
  name?: string
}

export const getPreviews = ({ tb, pv }: PictureSizes, type: string) => (type === 'crop' ? tb : pv)

const sizeOf = ({ w, h }: Preview) => Math.max(w, h)

/** The smallest preview that is large enough; the last one of those that fit exactly. */
function findPreview(previews: Previews, size: number): ChosenPreview | null {
  let found: (Preview & ChosenPreview) | null = null
  for (const [id, preview] of Object.entries(previews)) {
    if (!preview || sizeOf(preview) < size) continue
    const isExact = sizeOf(preview) === size
    if (isExact || !found || sizeOf(preview) < sizeOf(found)) found = { ...preview, id }
  }
  return found
}

/**
 * What serves a request for a size: the whole file where it is small enough, or where there is
 * nothing better; null for a thumbnail that is still to be made.
 */
export function choosePreview(
  picture: PictureSizes,
  { targetWidth, targetHeight, type }: ThumbnailOptions,
): ChosenPreview | typeof REQUEST_FULL_IMAGE | null {
  const { ImageWidth: width, ImageHeight: height } = picture.md ?? {}
  const size = Math.max(targetWidth, targetHeight)
  if (width && height) {
    const isSmall = Math.max(width, height) < size
    if (isSmall || Math.min(width, height) <= Math.min(targetWidth, targetHeight))
      return REQUEST_FULL_IMAGE
  }
  const preview = findPreview(getPreviews(picture, type) ?? {}, size)
  return preview ?? (type === 'crop' ? null : REQUEST_FULL_IMAGE)
}
