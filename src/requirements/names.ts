/**
 * Names the collections of requirements and of what is handed in for them, for use in records and
 * paths.
 */
export const FILE_REQUIREMENT_COLLECTION = 'file-requirements'
export const FORM_REQUIREMENT_COLLECTION = 'form-requirements'
/**
 * The word 'asset' must stay in this name: isAssetCollection looks for it.
 */
export const ASSET_FILE_REQUIREMENT_COLLECTION = 'asset-file-requirements'
export const ASSET_FORM_REQUIREMENT_COLLECTION = 'asset-form-requirements'
export const FILE_FULFILLMENT_COLLECTION = 'file-fulfillments'
/** One uploaded file of a fulfilment each. */
export const FILE_ASSET_COLLECTION = 'file-assets'
