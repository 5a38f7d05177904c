import { serverNow } from './server-time'

/** In the order in which texts sort. */
const DIGITS = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz'
const TIME_LENGTH = 8
const RANDOM_LENGTH = 12

let lastTime = 0

const toDigits = (value: number, length: number): string =>
  length ? toDigits(Math.floor(value / 64), length - 1) + DIGITS[value % 64] : ''

/** A new key in the form of the realtime database's own: each has a later moment than the one before. */
export function newRecordId() {
  lastTime = Math.max(serverNow(), lastTime + 1)
  const random = Array.from(crypto.getRandomValues(new Uint8Array(RANDOM_LENGTH)))
  return toDigits(lastTime, TIME_LENGTH) + random.map((byte) => DIGITS[byte % 64]).join('')
}

const ids = new WeakMap<object, string>()

/**
 * The id of the record that a draft is to become. It stays over all tries to store it, so that a server
 * whose answer was lost makes no second one.
 */
export function getNewId(draft: object) {
  const id = ids.get(draft) ?? newRecordId()
  ids.set(draft, id)
  return id
}
