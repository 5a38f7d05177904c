export { GalleryTile } from './gallery-tile'
export { ReviewButton } from './review-button'
export { UploadTile } from './upload-tile'
