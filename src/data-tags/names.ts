/**
 * Also begins the names of the tag commands, as in data-tags/create.
 */
export const DATA_TAG_COLLECTION = 'data-tags'
export const DATA_TAG_LINK_COLLECTION = 'data-tag-links'
