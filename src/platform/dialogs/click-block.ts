let shield: HTMLElement | undefined
let end: ReturnType<typeof setTimeout> | undefined

/**
 * Lets no tap through for a moment, so that the second tap of a double tap does not land on a dialog
 * that has just opened under the finger.
 */
export function blockClicks(duration: number) {
  if (!shield) {
    shield = document.createElement('div')
    shield.className = 'click-block'
    shield.style.cssText = 'position:fixed;inset:0;z-index:2147483647;pointer-events:auto'
  }
  if (!shield.isConnected) document.body.append(shield)
  clearTimeout(end)
  end = setTimeout(() => shield?.remove(), duration)
}
