/**
 * While a save is on its way what it saves can't be changed: that would be saved half, or go with the dialog.
 * The keyboard waits at the button that was pressed, so that a second Enter cancels nothing.
 */
export function lockFields(
  fields: readonly HTMLElement[],
  saving: PromiseLike<unknown>,
  button?: HTMLElement | null,
) {
  const isLeft = fields.some((one) => one.contains(document.activeElement))
  const lock = (isLocked: boolean) => {
    for (const one of fields) one.toggleAttribute('inert', isLocked)
  }
  if (isLeft) button?.focus({ preventScroll: true })
  lock(true)
  const end = () => lock(false)
  saving.then(end, end)
}
