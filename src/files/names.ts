/**
 * Keeps two fixed names in one place for their users.
 */
export const FILE_COLLECTION = 'file-metadata'
export const FILE_CLASS_NAME = 'FileDomain'
