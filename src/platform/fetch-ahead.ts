import { whenIdle } from './when-idle'

type Fetch = () => Promise<unknown>

/** In ms, after a failure on a device that has a network. */
const BETWEEN_TRIES = 60_000

const waiting = new Set<Fetch>()
let isStarted = false

async function fetchWaiting() {
  try {
    for (const fetch of waiting) {
      await fetch()
      waiting.delete(fetch)
    }
  } catch {
    // Whoever needs the code meanwhile fetches it again, and says so if that fails.
    if (navigator.onLine) setTimeout(fetchWaiting, BETWEEN_TRIES)
    else window.addEventListener('online', fetchWaiting, { once: true })
  }
}

/**
 * Has code that is no part of the first page fetched before it is needed: a network that is lost
 * later then keeps nobody from it.
 */
export function fetchAhead(fetch: Fetch) {
  waiting.add(fetch)
  if (isStarted) whenIdle(fetchWaiting)
}

/** Called once a member is signed in: the sign-in page stays light. */
export function startFetchingAhead() {
  if (isStarted) return
  isStarted = true
  whenIdle(fetchWaiting)
}
