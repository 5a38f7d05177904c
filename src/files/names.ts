export const FILE_COLLECTION = 'file-metadata'
export const FILE_CLASS_NAME = 'FileDomain'

/** One uploaded file of a fulfilment each. */
export const FILE_ASSET_COLLECTION = 'file-assets'
