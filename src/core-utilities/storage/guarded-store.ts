import { type GroupedStore, openIndexedStore } from '~/platform/indexed-store'
import { earlierWipe } from './device-wipe'
import { writeToDevice } from './device-writes'

/** An indexed store that waits for an unfinished wipe, and takes nothing while one runs. */
export function openGuardedStore(databaseName: string, storeName: string): GroupedStore {
  const store = openIndexedStore(databaseName, storeName)
  return {
    getItem: (key) => earlierWipe.then(() => store.getItem(key)),
    async setItem(key, value) {
      await writeToDevice(() => earlierWipe.then(() => store.setItem(key, value)))
      return value
    },
    removeItem: (key) => earlierWipe.then(() => store.removeItem(key)),
    clear: () => earlierWipe.then(() => store.clear()),
    keys: () => earlierWipe.then(() => store.keys()),
    entries: () => earlierWipe.then(() => store.entries()),
    getGroup: (key) => earlierWipe.then(() => store.getGroup(key)),
    joinGroup: (key, join) =>
      writeToDevice(() => earlierWipe.then(() => store.joinGroup(key, join))),
    takeGroup: (key) => earlierWipe.then(() => store.takeGroup(key)),
  }
}
