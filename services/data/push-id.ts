/*
 * Makes keys of 20 characters, eight for the time in milliseconds and twelve random ones. The
 * alphabet runs in character order, so comparing keys as texts compares their times first. Within
 * withSteadyIds a hashed counter replaces clock and chance.
 */
import { createHash, randomInt } from 'node:crypto'

const ALPHABET = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz'
const TIME_CHARACTERS = 8
const RANDOM_CHARACTERS = 12

let lastTime = 0
let random: number[] = []

const encode = (digits: number[]) => digits.map((digit) => ALPHABET.charAt(digit)).join('')

function encodeTime(time: number) {
  let text = ''
  for (let left = time, place = 0; place < TIME_CHARACTERS; place++) {
    text = ALPHABET.charAt(left % ALPHABET.length) + text
    left = Math.floor(left / ALPHABET.length)
  }
  return text
}

/** A new key that sorts after all earlier ones, as the client library makes them. */
export function pushId() {
  if (steadyIds) return steadyIds()
  // A clock that was set back repeats the last time, and the random digits count up instead.
  const now = Math.max(Date.now(), lastTime)
  if (now === lastTime) {
    let place = RANDOM_CHARACTERS - 1
    // Full digits carry over: an ending of 5, 63 becomes 6, 0.
    while (random[place] === ALPHABET.length - 1) random[place--] = 0
    random[place] = (random[place] ?? 0) + 1
  } else random = Array.from({ length: RANDOM_CHARACTERS }, () => randomInt(ALPHABET.length))
  lastTime = now
  return encodeTime(now) + encode(random)
}

const STEADY_START = Date.UTC(2026, 0)
let steadyIds: (() => string) | undefined

/** Has the same work get the same keys each time it is done. */
export function withSteadyIds<Result>(work: () => Result): Result {
  let time = STEADY_START
  steadyIds = () => {
    const digest = createHash('sha256').update(String(++time)).digest()
    const digits = [...digest.subarray(0, RANDOM_CHARACTERS)].map((byte) => byte % ALPHABET.length)
    return encodeTime(time) + encode(digits)
  }
  try {
    return work()
  } finally {
    // Ends once work returns, so work must make its keys synchronously.
    steadyIds = undefined
  }
}
