import { focusOnceThere } from '~/platform/late-focus'

/** What had the keyboard in each page when it was left. */
const places = new WeakMap<Element, HTMLElement>()

// They would bring up a phone's keyboard as soon as the page comes back.
const FIELDS = 'input, textarea, select, [contenteditable]'

export function rememberFocus(page: HTMLElement) {
  const { activeElement } = document
  places.delete(page)
  if (activeElement instanceof HTMLElement && page.contains(activeElement))
    if (!activeElement.matches(FIELDS)) places.set(page, activeElement)
}

/**
 * Brings the keyboard to where it was in a page, else to the page's title, so that a screen reader
 * tells it. The page does not scroll: it comes back as it was left.
 */
export function focusPage(page: HTMLElement) {
  if (page.contains(document.activeElement)) return
  const place = places.get(page)
  if (place?.isConnected) return place.focus({ preventScroll: true })

  focusOnceThere(page, () => {
    const title = [...page.querySelectorAll('h1')].find(
      (it) => it.checkVisibility?.() ?? !it.closest('.ion-page-hidden'),
    )
    if (title) title.tabIndex = -1
    return title
  })
}
