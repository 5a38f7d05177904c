import { buildLogger } from '~/core-utilities/logger'
import { emptyAllIndexedStores } from '~/platform/indexed-store'
import { runningDeviceWrites, stopDeviceWrites } from './device-writes'
import { pageStorage, unguardedStorage } from './page-storage'

const logger = buildLogger('storage/device-wipe')

/** Stands in local storage from the begin of a wipe until all stores are known to be empty. */
const UNFINISHED_WIPE = 'unfinished-device-wipe'

const lastingKeys = new Set<string>()

/** For what outlives a logout, and whose owner deletes from it what belongs to the member. */
export const keepThroughWipes = (key: string) => {
  lastingKeys.add(key)
}

const MEMBERS = 'members/'

/** For what one member has entered: it stays on the device until they log out, whoever works there meanwhile. */
export const memberKey = (userId: string, name: string) => `${MEMBERS}${userId}/${name}`

interface Wipe {
  keys: readonly string[]
  /** Whose work goes too. */
  leaving?: string
}

const buildKeepTest =
  ({ keys, leaving }: Wipe) =>
  (key: string) =>
    keys.includes(key) ||
    (key.startsWith(MEMBERS) && !(leaving && key.startsWith(memberKey(leaving, ''))))

function emptyPageStorage(isKept: (key: string) => boolean) {
  for (const key of pageStorage?.keys() ?? []) if (!isKept(key)) pageStorage?.removeItem(key)
}

function readUnfinishedWipe(): Wipe | null {
  const text = pageStorage?.getItem(UNFINISHED_WIPE)
  if (!text) return null
  try {
    return JSON.parse(text)
  } catch {
    return { keys: [...lastingKeys] }
  }
}

async function finishEarlierWipe() {
  const wipe = readUnfinishedWipe()
  if (!wipe) return
  await emptyAllIndexedStores(buildKeepTest(wipe))
  pageStorage?.removeItem(UNFINISHED_WIPE)
}

/**
 * Resolved once nothing is left of a wipe that an earlier page could not finish. Nobody reads an
 * indexed store before that, and when it fails, nobody reads one at all.
 */
export const earlierWipe = finishEarlierWipe()
earlierWipe.catch((err) => logger.error({ err }, 'An earlier wipe of the device failed again'))

/**
 * Removes all that the app keeps on this device, except entries under the given keys and the work of
 * members other than the one who is leaving. Local storage is empty when the call returns, the indexed
 * stores when its promise resolves; it never rejects. What cannot be emptied now is emptied by the next
 * start, before anything reads it. No one writes to the device any more until the page reloads.
 */
export async function wipeDevice({ keys = [], leaving }: Partial<Wipe> = {}) {
  const wipe: Wipe = { keys: [...keys, ...lastingKeys], leaving }
  const isKept = buildKeepTest(wipe)
  stopDeviceWrites()
  try {
    emptyPageStorage(isKept)
    unguardedStorage?.setItem(UNFINISHED_WIPE, JSON.stringify(wipe))
    await runningDeviceWrites()
    await emptyAllIndexedStores(isKept)
    // Another tab may have written until it heard of the wipe. This removes the mark too.
    emptyPageStorage(isKept)
  } catch (err) {
    logger.error({ err }, 'The device could not be wiped')
  }
}

/** A tab that has not ended its wipe by then was closed, or cannot end it. */
const LONGEST_WIPE = 5000

/** Another tab wipes the device: this one stops writing too, and calls back when it is empty. */
export function onWipeElsewhere(callback: () => void) {
  window.addEventListener('storage', ({ key, newValue }) => {
    if (key !== UNFINISHED_WIPE) return
    if (newValue === null) return callback()
    stopDeviceWrites()
    setTimeout(callback, LONGEST_WIPE)
  })
}
