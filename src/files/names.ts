/** One uploaded file of a fulfilment each. */
export const FILE_ASSET_COLLECTION = 'file-assets'
