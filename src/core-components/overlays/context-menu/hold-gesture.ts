/** Sent to the element under a finger that rests; it bubbles. */
export const HOLD = 'hold'

const HOLD_DURATION = 600
/** In px: a finger in a glove never rests quite still. */
const TOLERANCE = 10

let timer: ReturnType<typeof setTimeout> | undefined
let start = { clientX: 0, clientY: 0 }
/** Somebody has taken the hold for the present press. */
let isTaken = false

const cancel = () => clearTimeout(timer)

function onPointerDown({ target, pointerType, isPrimary, clientX, clientY }: PointerEvent) {
  cancel()
  isTaken = false
  if (pointerType === 'mouse' || !isPrimary || !target) return
  start = { clientX, clientY }
  timer = setTimeout(() => {
    const hold = new MouseEvent(HOLD, { ...start, bubbles: true, cancelable: true })
    isTaken = !target.dispatchEvent(hold)
  }, HOLD_DURATION)
}

function onPointerMove({ clientX, clientY }: PointerEvent) {
  if (Math.hypot(clientX - start.clientX, clientY - start.clientY) > TOLERANCE) cancel()
}

/** Many phones report the same press as a request for a context menu, sooner or later than the hold. */
function onContextMenu(event: Event) {
  cancel()
  if (!isTaken) return
  isTaken = false
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** Lifting the finger must not also tap what the hold has opened. */
function onTouchEnd(event: Event) {
  if (isTaken) event.preventDefault()
}

/** Watches the whole page; calling it again changes nothing. */
export function watchHolds() {
  document.addEventListener('pointerdown', onPointerDown, true)
  document.addEventListener('pointermove', onPointerMove, true)
  document.addEventListener('pointerup', cancel, true)
  document.addEventListener('pointercancel', cancel, true)
  document.addEventListener('contextmenu', onContextMenu, true)
  document.addEventListener('touchend', onTouchEnd, { capture: true, passive: false })
}
