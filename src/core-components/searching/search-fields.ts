/** Every search field of a page has this id, those of hidden pages too. */
const SEARCH_FIELD_ID = 'search-filter'

/** Closes the phone's keyboard when it is open for a search field. */
export function blurSearchField() {
  const { activeElement } = document
  if (activeElement instanceof HTMLElement && activeElement.id === SEARCH_FIELD_ID)
    activeElement.blur()
}

/** False for what stands in a hidden page or belongs to another width of the window. */
export const isShown = (element: Element) => element.checkVisibility?.() ?? true

/** Puts the focus into the one field of a search box that the window's width shows. */
export function focusSearchField(box: Element) {
  const fields = [...box.querySelectorAll('input')]
  fields.find((field) => !field.disabled && isShown(field))?.focus()
}
