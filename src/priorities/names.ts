/**
 * The collection's name is also part of the REST and report paths, so changing it changes which
 * addresses are asked.
 */
export const USER_PRIORITIES_COLLECTION = 'user-priorities'

export const PRIORITIES_LIST_NAME = 'priorities'
export const AUTO_LIST_NAME = 'autoPriorities'
export const PINNED_LIST_NAME = 'pinnedPriorities'
