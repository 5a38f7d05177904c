import { createIndexedStore } from '~/core-utilities/storage'

/** The chats that were last open: they show at once, also without a network. */
export const chatStorage = createIndexedStore({
  name: 'OrlinProjects',
  version: 1,
  storeName: 'redux-storage-chats',
  description: 'Cache chats',
  driver: 'lruStorage',
  cacheSize: 200,
  lruIndex: 'redux-storage-chats-idx',
})
