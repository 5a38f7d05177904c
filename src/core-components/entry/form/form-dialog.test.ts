/*
 * Draws the dialog in the legacy layer with a save that is refused twice, and checks where the
 * messages and the focus go. One test runs through both refusals in order, as the second save has
 * to clear what the first one left.
 */
import { expect, it } from 'vitest'
import { rest, startLegacy } from '~/core-components/test-legacy'
import { FieldError } from '~/domain/validation/field-error'
import { ValidationErrors } from '~/domain/validation/validation-errors'
import { formDialogModule } from './form-dialog'

const { draw } = startLegacy([formDialogModule])

it('marks the fields that a refused save names, and goes to the first', async () => {
  // Size is added before name, yet the focus is expected on name, so the order in the dialog
  // decides and not that of the errors.
  const errors = new ValidationErrors()
  for (const [field, rule] of [
    ['size', 'invalid.max'],
    ['name', 'null'],
  ] as const)
    errors.$addError(
      field,
      new FieldError({
        field,
        code: `Mast.${field}.${rule}.message`,
        defaultCode: `default.${rule}.message`,
        rejectedValue: null,
        arguments: { max: 9 },
      }),
    )
  // Each save takes the next refusal from the list: first an errors object, then a plain answer
  // with fieldErrors.
  const refusals: unknown[] = [errors, { fieldErrors: [{ field: 'size', code: 'No such size' }] }]
  const host = draw(
    `<form-dialog header="Mast" on-save="save()">
      <label class="FormField" field="name"><input ng-model="name"></label>
      <label class="FormField" field="size"><input ng-model="size"></label>
    </form-dialog>`,
    { save: () => Promise.reject(refusals.shift()) },
  )
  const [name, size] = host.querySelectorAll<HTMLInputElement>('.FormField input')
  const press = () => host.querySelector<HTMLElement>('stateful-button button')?.click()
  const save = async () => {
    press()
    // What is typed now would be saved half, or not at all.
    expect(name?.closest('[inert]')).toBeTruthy()
    // The rejection is handled in a later task, so the lock and the marks can be judged only after
    // a rest.
    await rest(5)
    expect(name?.closest('[inert]')).toBeNull()
    return getErrors()
  }
  const getErrors = () => [...host.querySelectorAll('.FormField')].map((it) => it.textContent)

  expect(await save()).toEqual(['This cannot be blank', 'This cannot exceed 9'])
  expect(document.activeElement).toBe(name)
  // An input event clears the mark of its own field.
  name?.dispatchEvent(new Event('input', { bubbles: true }))
  expect([getErrors()[0], name?.ariaInvalid]).toEqual(['', null])
  // The button says first that it has failed.
  press()
  expect(await save()).toEqual(['', 'No such size'])
  expect(document.activeElement).toBe(size)
})
