const CONTROLS =
  'a[href], button, input:not([type=hidden]), select, textarea, [contenteditable=true], [tabindex]'

const canTakeFocus = (element: HTMLElement) =>
  element.tabIndex >= 0 &&
  !element.matches(':disabled') &&
  (element.checkVisibility?.({ visibilityProperty: true }) ?? true)

/** What the keyboard reaches in a part of the page, in its order. */
export const controlsOf = (host: Element, selector = CONTROLS) =>
  [...host.querySelectorAll<HTMLElement>(selector)].filter(canTakeFocus)
