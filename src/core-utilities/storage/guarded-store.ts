import { isDeviceFull } from '~/core-utilities/failures'
import { type GroupedStore, openIndexedStore } from '~/platform/indexed-store'
import { earlierWipe } from './device-wipe'
import { writeToDevice } from './device-writes'

const spares = new Set<GroupedStore>()

/** Runs a write, and where the device has no room for it, once more without what it can spare. */
export async function withRoom<Result>(write: () => Promise<Result>) {
  try {
    return await write()
  } catch (error) {
    if (!isDeviceFull(error)) throw error
    await Promise.allSettled([...spares].map((spare) => spare.clear()))
    return write()
  }
}

/**
 * An indexed store that waits for an unfinished wipe, and takes nothing while one runs. A spare one holds
 * what the server gives again: it makes room for all others.
 */
export function openGuardedStore(
  databaseName: string,
  storeName: string,
  isSpare = false,
): GroupedStore {
  const store = openIndexedStore(databaseName, storeName)
  if (isSpare) spares.add(store)
  const write = <Result>(change: () => Promise<Result>) =>
    writeToDevice(() => earlierWipe.then(() => (isSpare ? change() : withRoom(change))))
  return {
    getItem: (key) => earlierWipe.then(() => store.getItem(key)),
    async setItem(key, value) {
      await write(() => store.setItem(key, value))
      return value
    },
    removeItem: (key) => earlierWipe.then(() => store.removeItem(key)),
    clear: () => earlierWipe.then(() => store.clear()),
    keys: () => earlierWipe.then(() => store.keys()),
    entries: () => earlierWipe.then(() => store.entries()),
    getGroup: (key) => earlierWipe.then(() => store.getGroup(key)),
    joinGroup: (key, join) => write(() => store.joinGroup(key, join)),
    takeGroup: (key) => earlierWipe.then(() => store.takeGroup(key)),
  }
}
