import { randomInt } from 'node:crypto'

const ALPHABET = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz'
const TIME_CHARACTERS = 8
const RANDOM_CHARACTERS = 12

let lastTime = 0
let random: number[] = []

/** A new key that sorts after all earlier ones, as the client library makes them. */
export function pushId() {
  const now = Math.max(Date.now(), lastTime)
  if (now === lastTime) {
    let place = RANDOM_CHARACTERS - 1
    while (random[place] === ALPHABET.length - 1) random[place--] = 0
    random[place] = (random[place] ?? 0) + 1
  } else random = Array.from({ length: RANDOM_CHARACTERS }, () => randomInt(ALPHABET.length))
  lastTime = now

  let time = ''
  for (let left = now, place = 0; place < TIME_CHARACTERS; place++) {
    time = ALPHABET.charAt(left % ALPHABET.length) + time
    left = Math.floor(left / ALPHABET.length)
  }
  return time + random.map((digit) => ALPHABET.charAt(digit)).join('')
}
