/** What an uploaded file is for. */
export const FILE_USAGE = Object.freeze({
  USAGE: null,
  AVATAR: 'avatar',
  GALLERY: 'gallery',
  BANNER: 'banner',
})

export type FileUsage = (typeof FILE_USAGE)[keyof typeof FILE_USAGE]

declare module '~/platform/services' {
  interface Services {
    FILE_USAGE: typeof FILE_USAGE
  }
}
