/** While a row is open, any touch beside its buttons closes it, and does nothing else. */
export function watchTouchesBeside(isButton: (target: Element) => boolean, onTouch: () => void) {
  const listener = (event: Event) => {
    if (isButton(event.target as Element)) return
    event.preventDefault()
    onTouch()
  }
  const options = { capture: true, passive: false }
  document.body.addEventListener('mousedown', listener, options)
  document.body.addEventListener('touchstart', listener, options)
  return () => {
    document.body.removeEventListener('mousedown', listener, options)
    document.body.removeEventListener('touchstart', listener, options)
  }
}

interface FocusNotices {
  onEnter(): void
  onLeave(): void
}

/**
 * Tells when the keyboard comes to an element or to something in it, and when it leaves. A window that
 * goes away and comes back takes the focus along: that tells nothing.
 */
export function watchFocus(element: HTMLElement, { onEnter, onLeave }: FocusNotices) {
  let isAway = false
  const onFocusIn = () => {
    if (!isAway) onEnter()
    isAway = false
  }
  const onFocusOut = ({ relatedTarget }: FocusEvent) => {
    isAway = element.contains(document.activeElement)
    if (!isAway && !element.contains(relatedTarget as Node | null)) onLeave()
  }
  element.addEventListener('focusin', onFocusIn)
  element.addEventListener('focusout', onFocusOut)
  return () => {
    element.removeEventListener('focusin', onFocusIn)
    element.removeEventListener('focusout', onFocusOut)
  }
}
