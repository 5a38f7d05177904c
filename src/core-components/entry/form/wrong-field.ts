const WRONG = '[aria-invalid="true"]'

/** In ms: how often a form is looked at that is still locked by its save. */
const PAUSE = 50

/** Leads whoever was refused to the first field that is marked as wrong. */
export function goToWrongField(form: Element) {
  // Of several forms that were refused together, the first one has it.
  if (!form.isConnected || document.activeElement?.matches(WRONG)) return
  if (form.closest('[inert]')) return void setTimeout(goToWrongField, PAUSE, form)
  const field = form.querySelector<HTMLElement>(WRONG)
  field?.scrollIntoView({ block: 'center' })
  field?.focus({ preventScroll: true })
}
