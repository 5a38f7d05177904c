import { phoneBridge } from './cordova-bridge'
import { PHONE_EVENTS } from './phone-bridge'

const eventOf = (name: string) =>
  new Promise<void>((resolve) => document.addEventListener(name, () => resolve(), { once: true }))

/** The phone says when its services can be used, also to those who ask late; a browser is ready early. */
export const platformReady = async () => {
  if (phoneBridge.isPresent) await eventOf(PHONE_EVENTS.READY)
  else if (document.readyState === 'loading') await eventOf('DOMContentLoaded')
}
