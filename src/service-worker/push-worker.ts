import { APP_URL, APPLICATION_SERVER_PUBLIC_KEY } from '~/core-utilities/constants'
import { answerClick } from './answer-click'
import { decodeKey } from './push-contract'
import { showPush } from './show-push'
import type { WorkerScope } from './worker-scope'

/** Tells the member of what has happened while the app is not open. */
declare const self: WorkerScope

self.addEventListener('install', (event) => event.waitUntil(self.skipWaiting()))

self.addEventListener('activate', (event) => console.log('Activated', event))

self.addEventListener('push', (event) => event.waitUntil(showPush(self, event.data?.text())))

self.addEventListener('notificationclick', (event) =>
  event.waitUntil(answerClick(self, event, APP_URL)),
)

/** The app tells the server of the new subscription when it next starts. */
const renewSubscription = async () => {
  const subscription = await self.registration.pushManager.subscribe({
    userVisibleOnly: true,
    applicationServerKey: decodeKey(APPLICATION_SERVER_PUBLIC_KEY),
  })
  console.log('[Service Worker] New subscription: ', subscription)
}

self.addEventListener('pushsubscriptionchange', (event) => {
  console.log("[Service Worker]: 'pushsubscriptionchange' event fired.")
  event.waitUntil(renewSubscription())
})
