import { createRecentStore } from '~/core-utilities/storage'

/** The tasks and lists of tasks that were last open. */
export const taskStorage = createRecentStore({
  storeName: 'redux-storage-tasks',
  description: 'Cache tasks',
  cacheSize: 200,
})
