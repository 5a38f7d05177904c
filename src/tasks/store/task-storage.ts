import { createIndexedStore } from '~/core-utilities/storage'

/** The tasks and lists of tasks that were last open: they show at once, also without a network. */
export const taskStorage = createIndexedStore({
  name: 'OrlinProjects',
  version: 1,
  storeName: 'redux-storage-tasks',
  description: 'Cache tasks',
  driver: 'lruStorage',
  cacheSize: 200,
  lruIndex: 'redux-storage-tasks-idx',
})
