const holders = new Set<string>()

/**
 * Marks the page's body as covered while either screen layer has a dialog open that asks for it: the
 * page below then takes no taps.
 */
export function setModalOpen(layer: 'component' | 'legacy', isOpen: boolean) {
  if (isOpen) holders.add(layer)
  else holders.delete(layer)
  document.body.classList.toggle('modal-open', holders.size > 0)
}
