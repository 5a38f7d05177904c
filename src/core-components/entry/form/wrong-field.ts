const WRONG = '[aria-invalid="true"]'

/** Leads whoever was refused to the first field that is marked as wrong. */
export function goToWrongField(form: Element) {
  // Of several forms that were refused together, the first one has it.
  if (document.activeElement?.matches(WRONG)) return
  const field = form.querySelector<HTMLElement>(WRONG)
  field?.scrollIntoView({ block: 'center' })
  field?.focus({ preventScroll: true })
}
