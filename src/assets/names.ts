/**
 * Class and collection name under which asset records are registered and addressed.
 */
export const ASSET_CLASS_NAME = 'AssetDomain'
export const ASSET_COLLECTION = 'assets'
