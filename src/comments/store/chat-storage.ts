import { createRecentStore } from '~/core-utilities/storage'

/** The chats that were last open. */
export const chatStorage = createRecentStore({
  storeName: 'redux-storage-chats',
  description: 'Cache chats',
  cacheSize: 200,
})
