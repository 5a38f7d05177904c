import { APPLICATION_SERVER_PUBLIC_KEY } from '~/core-utilities/constants'
import { decodeKey } from '~/service-worker/push-contract'
import { hasWebPush, registerServiceWorker } from './push-worker'

const isSame = (one: Uint8Array, other: ArrayBuffer | null) => {
  const bytes = new Uint8Array(other ?? [])
  return one.length === bytes.length && one.every((byte, index) => byte === bytes[index])
}

/** Some browsers ask only somebody who has just tapped, so the question comes before all that waits. */
const askPermission = () =>
  Notification.permission === 'default' ? Notification.requestPermission() : undefined

/** The end of the former subscription, which a new one waits for. */
let ending: Promise<void> | undefined

/**
 * This browser's subscription to pushes; null where there can be none. Fails when the user wants none,
 * or the browser's push service cannot be reached.
 */
export async function subscribeToPush() {
  if (!APPLICATION_SERVER_PUBLIC_KEY || !hasWebPush()) return null
  const permission = askPermission()
  const { pushManager } = await registerServiceWorker()
  await permission
  await ending
  const applicationServerKey = decodeKey(APPLICATION_SERVER_PUBLIC_KEY)
  const current = await pushManager.getSubscription()
  if (current && isSame(applicationServerKey, current.options.applicationServerKey)) return current
  // The server has a new key, and a browser takes no second one.
  await current?.unsubscribe()
  return pushManager.subscribe({ userVisibleOnly: true, applicationServerKey })
}

async function endSubscription() {
  const registration = await navigator.serviceWorker.getRegistration('/')
  const subscription = await registration?.pushManager.getSubscription()
  await subscription?.unsubscribe()
}

/** Has the browser take no more pushes, whatever the server knows of it. */
export async function unsubscribeFromPush() {
  if (!hasWebPush()) return
  const ended = endSubscription()
  ending = ended.catch(() => {})
  await ended
}
