/** The last segment of a list's address, for syncing it by ETags. */
export const SYNC_PATH = '_sync-list'

/** The last segment of a list's address, for sending one record that was changed on the device. */
export const SYNC_MODEL_PATH = '_sync'
