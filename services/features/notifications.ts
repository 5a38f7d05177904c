import { createHash } from 'node:crypto'
import { type Command, denied, type Feature, invalid, keysIn, parseRecord } from '../model'

/** The devices of each user, by their ways and addresses. */
const DEVICES = '_push-tokens'

const key = (text: string) => createHash('sha256').update(text).digest('base64url')

/** Remembers or forgets a device that pushes go to. */
const device =
  (kind: 'mobile-push' | 'web-push', member: string, isKept: boolean): Command =>
  ({ store, uid }, input) => {
    const { [member]: subscription, device: type = null } = input
    if (typeof subscription !== 'string') throw invalid(`"${member}" is missing.`)
    if (type !== null && typeof type !== 'string') throw invalid('A device is named by its type.')
    // A browser's subscription is a record; it is known by the address in it.
    const address = String(parseRecord(subscription)?.endpoint ?? subscription)
    const value = isKept && { [member]: subscription, device: type }
    const place = `${kind}/${key(address)}`
    // Whoever used the device before may have left without telling, and their pushes would go on coming.
    const former = isKept ? keysIn(store.read(DEVICES)).filter((other) => other !== uid) : []
    store.write([
      ...former
        .filter((other) => store.read(`${DEVICES}/${other}/${place}`) !== null)
        .map((other) => [`${DEVICES}/${other}/${place}`, null] as const),
      [`${DEVICES}/${uid}/${place}`, value || null],
    ])
  }

/** E-mail notifications stand in the user's preferences, as JSON text like all settings there. */
const email =
  (enabled: boolean): Command =>
  ({ store, uid }, input) => {
    if (input.user !== uid) throw denied()
    const place = `user-preferences/${uid}/notifications`
    const settings = { ...parseRecord(store.read(place)), email: { enabled } }
    store.write([[place, JSON.stringify(settings)]])
  }

export const notifications: Feature = {
  commands: {
    'users/notifications/mobile-push/tokens/add': device('mobile-push', 'token', true),
    'users/notifications/mobile-push/tokens/remove': device('mobile-push', 'token', false),
    'users/notifications/web-push/tokens/add': device('web-push', 'subscription', true),
    'users/notifications/web-push/tokens/remove': device('web-push', 'endpoint', false),
  },
  routes: {
    'PUT /users/:user/notifications/email': email(true),
    'DELETE /users/:user/notifications/email': email(false),
  },
}
