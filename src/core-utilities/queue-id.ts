/** In the order in which texts sort. */
const DIGITS = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz'
const TIME_LENGTH = 8
const RANDOM_LENGTH = 12

let lastTime = 0
let lastRandom: number[] = []

const toDigits = (value: number, length: number): string =>
  length ? toDigits(Math.floor(value / 64), length - 1) + DIGITS[value % 64] : ''

/** The number one above, so that keys of one moment keep their order. */
const next = (digits: number[]) => {
  const place = digits.findLastIndex((digit) => digit < 63)
  return digits.map((digit, index) => (index < place ? digit : index === place ? digit + 1 : 0))
}

/** A new key in the form of the realtime database's own: later keys sort after earlier ones. */
function newPushKey() {
  const time = Math.max(Date.now(), lastTime)
  lastRandom =
    time === lastTime
      ? next(lastRandom)
      : Array.from(crypto.getRandomValues(new Uint8Array(RANDOM_LENGTH)), (byte) => byte % 64)
  lastTime = time
  return toDigits(time, TIME_LENGTH) + lastRandom.map((digit) => DIGITS[digit]).join('')
}

/** Makes the ids under which records wait that the server does not know yet. */
export const buildQueueIdGenerator = (prefix: string) => () => `${prefix}-${newPushKey()}`
