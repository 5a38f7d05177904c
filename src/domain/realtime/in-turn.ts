/** How long the page may be kept busy in one go, in ms. */
const LONGEST_GO = 8

const waiting = new Set<() => void>()
let busy = 0
let isTimerSet = false

function run(begin: () => void) {
  const start = performance.now()
  begin()
  busy += performance.now() - start
}

function wait() {
  if (isTimerSet || !waiting.size) return
  isTimerSet = true
  setTimeout(goOn)
}

function goOn() {
  isTimerSet = false
  busy = 0
  try {
    for (const begin of waiting) {
      if (busy > LONGEST_GO) break
      waiting.delete(begin)
      run(begin)
    }
  } finally {
    wait()
  }
}

/**
 * Begins something small at once. When a long list begins thousands, the later ones wait until the
 * page has had time for its user. Gives what ends it, whether it has begun or not.
 */
export function inTurn(start: () => () => void) {
  let end = () => {
    waiting.delete(begin)
  }
  const begin = () => {
    end = start()
  }
  if (busy > LONGEST_GO || waiting.size) {
    waiting.add(begin)
    wait()
  } else {
    // The go is over when the code that runs now has returned.
    queueMicrotask(() => {
      busy = 0
    })
    run(begin)
  }
  return () => end()
}
