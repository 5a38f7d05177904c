const PRESSING_KEYS = ['Enter', ' ']

const refuseRepeats = (event: KeyboardEvent) => {
  if (!event.repeat) return stopRefusing()
  if (!PRESSING_KEYS.includes(event.key)) return
  event.preventDefault()
  event.stopImmediatePropagation()
}

function stopRefusing() {
  document.removeEventListener('keydown', refuseRepeats, true)
  document.removeEventListener('keyup', stopRefusing, true)
}

/**
 * Call it when the focus moves by itself: the key that is still held from before presses nothing on
 * what now has the focus, such as OK in the question that it has opened.
 */
export function releaseHeldKeys() {
  document.addEventListener('keydown', refuseRepeats, true)
  document.addEventListener('keyup', stopRefusing, true)
}
