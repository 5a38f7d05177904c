const DELAY_STEP = 100
const LONGEST_DELAY = 2000

interface Outcome {
  succeed(): void
  refuse(): void
}

/**
 * Keeps a database subscription through refusals, such as one made before the server has granted
 * the access: it subscribes again at once, then later each time, until the returned function ends it.
 */
export function keepSubscribed(subscribe: (outcome: Outcome) => () => void) {
  let isOpen = true
  let failures = 0
  let unsubscribe = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined

  const open = () => {
    unsubscribe = subscribe({
      succeed() {
        failures = 0
      },
      refuse() {
        if (!isOpen) return
        unsubscribe()
        timer = setTimeout(open, Math.min(failures * DELAY_STEP, LONGEST_DELAY))
        failures += 1
      },
    })
  }
  open()

  return () => {
    isOpen = false
    clearTimeout(timer)
    unsubscribe()
  }
}
