import { isDeviceFull } from '~/core-utilities/failures'
import { type GroupedStore, openIndexedStore } from '~/platform/indexed-store'
import { earlierWipe } from './device-wipe'
import { writeToDevice } from './device-writes'

/** Those that this page has opened so far. */
const copies = new Set<GroupedStore>()

/** Runs a write, and where the device has no room for it, once more without all copies. */
export async function withRoom<Result>(write: () => Promise<Result>) {
  try {
    return await write()
  } catch (error) {
    if (!isDeviceFull(error)) throw error
    await Promise.allSettled([...copies].map((store) => store.clear()))
    return write()
  }
}

/**
 * An indexed store that waits for an unfinished wipe, and takes nothing while one runs.
 *
 * What the server gives again lies in stores of copies. When the device is full they are emptied, to make
 * room for what only the device has: that lies in `asyncStorage`, which nothing but a wipe empties.
 */
export function openGuardedStore(
  databaseName: string,
  storeName: string,
  { holdsCopies }: { holdsCopies: boolean },
): GroupedStore {
  const store = openIndexedStore(databaseName, storeName)
  if (holdsCopies) copies.add(store)
  const write = <Result>(change: () => Promise<Result>) =>
    writeToDevice(() => earlierWipe.then(() => (holdsCopies ? change() : withRoom(change))))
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
