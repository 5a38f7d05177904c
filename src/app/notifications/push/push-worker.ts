import workerAddress from '~/service-worker/push-worker?worker&url'

export const hasWebPush = () => 'serviceWorker' in navigator && 'PushManager' in globalThis

/** Gives the registration of the worker that shows web pushes. */
export async function registerServiceWorker() {
  const registration = await navigator.serviceWorker.register(workerAddress, {
    scope: '/',
    type: import.meta.env.DEV ? 'module' : 'classic',
  })
  // The one that is there serves until a newer one is found.
  registration.update().catch(() => {})
  return registration
}
