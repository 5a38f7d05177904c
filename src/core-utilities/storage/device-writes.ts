/**
 * Everything that keeps data on the device asks here first: while the device is being wiped, and
 * until the page reloads, whatever still runs may write nothing back.
 */
let stopped = false

const running = new Set<Promise<unknown>>()

export const areDeviceWritesStopped = () => stopped

export const stopDeviceWrites = () => {
  stopped = true
}

/** For whoever goes on in the same page after a wipe, as tests do; the app loads a new one. */
export const resumeDeviceWrites = () => {
  stopped = false
}

/** Runs a write that takes time, unless writes are stopped. */
export async function writeToDevice<Result>(write: () => Promise<Result>) {
  if (stopped) return
  const result = write()
  running.add(result)
  try {
    return await result
  } finally {
    running.delete(result)
  }
}

/** The writes that had begun before the stop; those that fail count as ended. */
export const runningDeviceWrites = () => Promise.allSettled(running)
