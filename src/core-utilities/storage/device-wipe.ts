import { buildLogger } from '~/core-utilities/logger'
import { emptyAllIndexedStores } from '~/platform/indexed-store'
import { runningDeviceWrites, stopDeviceWrites } from './device-writes'
import { pageStorage, unguardedStorage } from './page-storage'

const logger = buildLogger('storage/device-wipe')

/** Stands in local storage from the begin of a wipe until all stores are known to be empty. */
const UNFINISHED_WIPE = 'unfinished-device-wipe'

const lastingKeys = new Set<string>()

/** For what tells nothing of a member and is needed after a logout, such as a list of files to delete. */
export const keepThroughWipes = (key: string) => {
  lastingKeys.add(key)
}

function emptyPageStorage(keptKeys: readonly string[]) {
  for (const key of pageStorage?.keys() ?? [])
    if (!keptKeys.includes(key)) pageStorage?.removeItem(key)
}

function readUnfinishedWipe(): string[] | null {
  const text = pageStorage?.getItem(UNFINISHED_WIPE)
  if (!text) return null
  try {
    return JSON.parse(text)
  } catch {
    return []
  }
}

async function finishEarlierWipe() {
  const keptKeys = readUnfinishedWipe()
  if (!keptKeys) return
  await emptyAllIndexedStores(keptKeys)
  pageStorage?.removeItem(UNFINISHED_WIPE)
}

/**
 * Resolved once nothing is left of a wipe that an earlier page could not finish. Nobody reads an
 * indexed store before that, and when it fails, nobody reads one at all.
 */
export const earlierWipe = finishEarlierWipe()
earlierWipe.catch((err) => logger.error({ err }, 'An earlier wipe of the device failed again'))

/**
 * Removes all that the app keeps on this device, except entries under the given keys. Local storage
 * is empty when the call returns, the indexed stores when its promise resolves; it never rejects.
 * What cannot be emptied now is emptied by the next start, before anything reads it. No one writes
 * to the device any more until the page reloads.
 */
export async function wipeDevice(keys: readonly string[] = []) {
  const keptKeys = [...keys, ...lastingKeys]
  stopDeviceWrites()
  try {
    emptyPageStorage(keptKeys)
    unguardedStorage?.setItem(UNFINISHED_WIPE, JSON.stringify(keptKeys))
    await runningDeviceWrites()
    await emptyAllIndexedStores(keptKeys)
    // Another tab may have written until it heard of the wipe. This removes the mark too.
    emptyPageStorage(keptKeys)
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
