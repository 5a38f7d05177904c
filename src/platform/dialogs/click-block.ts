/** Milliseconds until a new dialog has come to rest, and its user has seen it. */
const DIALOG_ENTRANCE = 600

const blocks = new Set<() => void>()
let shield: HTMLElement | undefined

const raise = () => {
  if (!shield) {
    shield = document.createElement('div')
    shield.className = 'click-block'
    shield.style.cssText = 'position:fixed;inset:0;z-index:2147483647;pointer-events:auto'
  }
  if (!shield.isConnected) document.body.append(shield)
}

/**
 * Lets no tap through for so many milliseconds, so that the second tap of a double tap does not land
 * on what has just opened under the finger. What it returns ends this block earlier.
 */
export function blockClicks(duration = DIALOG_ENTRANCE) {
  const end = () => {
    clearTimeout(timer)
    blocks.delete(end)
    if (!blocks.size) shield?.remove()
  }
  const timer = setTimeout(end, duration)
  blocks.add(end)
  raise()
  return end
}
