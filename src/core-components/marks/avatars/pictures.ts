import type { ComponentType, ReactNode } from 'react'

export interface PictureSize {
  displayWidth?: number
  displayHeight?: number
  targetWidth?: number
  targetHeight?: number
}

export interface ImageProps extends PictureSize {
  className?: string
  title?: string
  url: string
  /** Asks the server for a picture cropped to the target size. */
  crop?: boolean
  /** Stands in the place of a picture that does not come. */
  fallback?: ReactNode
}

export interface DomainImageProps extends PictureSize {
  file: unknown
  /** False asks for a picture that fits into the target size in place of one cropped to it. */
  cropTarget?: boolean
}

/**
 * The components that fetch pictures from the server belong to the files, which put them here. Without
 * them an avatar shows its initials.
 */
export const pictures: {
  Image?: ComponentType<ImageProps>
  DomainImage?: ComponentType<DomainImageProps>
} = {}

/** An address that the browser can load by itself; one on the server needs the user's token. */
export const isPlainAddress = (url: string) => !url.startsWith('/') || url.startsWith('//')
