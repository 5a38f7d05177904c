/**
 * Brings the keyboard to what `find` gives of a page or dialog that has just opened. While that still
 * loads, the host itself has the keyboard, and hands it on unless the user has gone on meanwhile. What it
 * returns ends the wait.
 */
export function focusOnceThere(host: HTMLElement, find: () => HTMLElement | undefined) {
  const hand = () => {
    const target = find()
    target?.focus({ preventScroll: true })
    return Boolean(target)
  }
  const content = new MutationObserver(() => {
    if (document.activeElement !== host || hand()) content.disconnect()
  })
  if (!hand()) {
    host.tabIndex = -1
    host.focus({ preventScroll: true })
    content.observe(host, { childList: true, subtree: true, attributeFilter: ['disabled'] })
  }
  return () => content.disconnect()
}
