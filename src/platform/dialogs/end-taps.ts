const refuse = (event: Event) => {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/**
 * Call it when an overlay has its answer: while it goes, the second tap of an impatient finger does
 * nothing any more. Enter in a form comes as a click, too.
 */
export const endTaps = (overlay: Element) => overlay.addEventListener('click', refuse, true)
