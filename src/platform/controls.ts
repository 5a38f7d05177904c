const CONTROLS =
  'a[href], button, input:not([type=hidden]), select, textarea, [contenteditable=true], [tabindex]'

/** Neither switched off nor hidden. */
export const isUsable = (element: HTMLElement) =>
  !element.matches(':disabled, [inert], [inert] *') &&
  (element.checkVisibility?.({ visibilityProperty: true }) ?? element.isConnected)

/** What the keyboard reaches in a part of the page, in its order. */
export const controlsOf = (host: Element, selector = CONTROLS) =>
  [...host.querySelectorAll<HTMLElement>(selector)].filter(
    (element) => element.tabIndex >= 0 && isUsable(element),
  )
