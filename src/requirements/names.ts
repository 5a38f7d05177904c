export const FILE_REQUIREMENT_COLLECTION = 'file-requirements'
export const FORM_REQUIREMENT_COLLECTION = 'form-requirements'
export const ASSET_FILE_REQUIREMENT_COLLECTION = 'asset-file-requirements'
export const ASSET_FORM_REQUIREMENT_COLLECTION = 'asset-form-requirements'
