import { listFieldErrors, type NamedError } from '~/core-utilities/field-errors'
import type { TranslateService } from '~/platform/translation'
import { goToWrongField } from './wrong-field'

const INPUTS = 'input, textarea'
const CONTROLS = `${INPUTS}, button`

/** The general text on a missing value speaks to developers. */
const PLAIN: Record<string, string> = { 'default.null.message': 'default.blank.message' }

let count = 0

function explain($translate: TranslateService, error: NamedError) {
  const { code, defaultCode = code } = error
  const own = $translate.text(code, error.arguments)
  return own === code ? $translate.text(PLAIN[defaultCode] ?? defaultCode, error.arguments) : own
}

function mark(place: Element, text: string) {
  const control = place.querySelector(CONTROLS)
  if (!control) return
  const message = document.createElement('span')
  message.id = `field-error-${++count}`
  message.className = 'FormField__input_error'
  // Otherwise the member is led to a field, which is read out with its message.
  if (control === document.activeElement) message.role = 'alert'
  message.textContent = text
  ;(place.querySelector('.FormField') ?? place).append(message)
  control.setAttribute('aria-invalid', 'true')
  // Inside the label it is part of the field's name.
  if (!message.closest('label') || control.ariaLabel)
    control.setAttribute('aria-describedby', message.id)
  const clear = () => {
    message.remove()
    control.removeAttribute('aria-invalid')
    control.removeAttribute('aria-describedby')
  }
  place.addEventListener(control.matches(INPUTS) ? 'input' : 'click', clear, { once: true })
  return clear
}

/**
 * Marks the fields of a page template that a refused save names, each until it is changed, and goes to
 * the first. `<label class="FormField" field="name">` is where the field "name" stands.
 */
export function buildFieldMarks($translate: TranslateService, element: JQLite) {
  const form = element[0] as HTMLElement
  let marks: ReturnType<typeof mark>[] = []
  return (failure: unknown) => {
    for (const clear of marks) clear?.()
    const texts = new Map(
      listFieldErrors(failure)
        .toReversed()
        .map((error) => [error.field, explain($translate, error)]),
    )
    marks = [...form.querySelectorAll('[field]')].map((place) => {
      const text = texts.get(place.getAttribute('field') ?? '')
      return text === undefined ? undefined : mark(place, text)
    })
    // What the page itself marks follows at once.
    setTimeout(goToWrongField, 0, form)
  }
}
