const LONGEST_WAIT = 3000

/** Runs what nobody waits for, once the page has time. */
export const whenIdle = (work: () => void) => {
  // Safari does not tell when it is idle.
  if (typeof requestIdleCallback === 'function')
    requestIdleCallback(work, { timeout: LONGEST_WAIT })
  else setTimeout(work, 1000)
}
