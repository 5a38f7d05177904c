/*
 * Drives FormResponse as a member would, by typing, clicking and pressing keys, and checks what is
 * shown and what the callbacks are given. show draws the form with shared questions, answers and
 * mocks; a second show in a test changes the props of the form that is already there. trigger
 * sends a save signal, and savedResults reads what the last save held, in the order of the
 * questions.
 */
import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import {
  click,
  find,
  openPage,
  pass,
  press,
  settle,
  type as typeInto,
} from '~/core-components/test-components'
import type { AnswerEntry } from '~/forms/fields/answer'
import type { FormField } from '~/forms/fields/form-field'
import { FormResponse, type FormResponseProps } from '.'
import type { ResponseModel } from './answer-values'

const { draw, clear } = openPage()

const ask = (id: string, type: FormField['type'], options = {}): FormField => ({
  id,
  title: id,
  description: '',
  type,
  options,
})
const items = [
  { id: 1, label: 'Loose bolts' },
  { id: 2, label: 'Bird nest' },
  { id: 3, label: 'Rust' },
]
/**
 * The last question has a type without an edit or view component. Its answer still has to come
 * through a save unchanged.
 */
const fields = [
  ask('mast', 'text_short'),
  ask('lamps', 'text_short', { isNumber: true }),
  ask('found', 'list', { selectMany: true, items }),
  ask('place', 'location'),
]
/**
 * In the order of the fields, because the form pairs them by index. Item 3 is stored as Corrosion
 * but offered as Rust, which shows that a save keeps the stored name.
 */
const responses: AnswerEntry[] = [
  { id: 'mast', type: 'text_short', result: { value: 'Scar Top' } },
  { id: 'lamps', type: 'text_short', result: { value: 2 } },
  { id: 'found', type: 'list', result: [{ id: 3, label: 'Corrosion' }] },
  { id: 'place', type: 'location', result: { latitude: 54 } },
]

/**
 * Stays the same object between draws. Another one would make the form subscribe anew and run a
 * waiting save at once.
 */
const triggerSave$ = new Subject()
const onSave = vi.fn()
const onCancel = vi.fn()
const onIsDirtyChange = vi.fn()

const show = (props: Partial<FormResponseProps<ResponseModel>> = {}) =>
  draw(
    <FormResponse
      model={{ fields, responses }}
      isEditing
      triggerSave$={triggerSave$}
      onSave={onSave}
      onCancel={onCancel}
      onIsDirtyChange={onIsDirtyChange}
      {...props}
    />,
  )

const TEXT = 'input:not([inputmode], [type="checkbox"])'
const NUMBER = 'input[inputmode="decimal"]'
/**
 * After 300 ms the delay of the form is over and the save has run; with 0 it is still waiting.
 */
const trigger = (after = 0) => settle(() => triggerSave$.next(null), after)
/**
 * Undefined as long as nothing was saved.
 */
const savedResults = () =>
  onSave.mock.lastCall?.[0].responses.map((entry: { result: unknown } | null) => entry?.result)

// The mocks are shared, so calls left from one test would be counted in the next.
beforeEach(() => {
  vi.clearAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('knows when an answer is as it was before, and saves nothing then', async () => {
  await show()
  await typeInto(TEXT, 'Ribblehead')
  await typeInto(TEXT, 'Scar Top')
  await trigger(300)
  // One call for the first draw, one when the text first differs and one when it is the stored
  // text again.
  expect(onIsDirtyChange.mock.calls).toEqual([[false], [true], [false]])
  expect(onSave).not.toHaveBeenCalled()
  expect(onCancel).toHaveBeenCalledOnce()
})

it('leads the keys to its fields when editing begins', async () => {
  await show({ isEditing: false })
  expect(document.activeElement).toBe(document.body)
  // Turns isEditing from false to true on a form that is already drawn. One that is first drawn
  // for editing doesn't take the focus.
  await show()
  expect(document.activeElement).toBe(find('.FormResponse'))
})

it('saves once for a burst, with what stood there at the last press', async () => {
  await show()
  await typeInto(TEXT, 'Ribblehead')
  // Only 100 of the 300 ms pass, so the next press replaces the save that this one prepared.
  await trigger(100)
  const [bolts] = document.querySelectorAll('input[type="checkbox"]')
  if (bolts) await click(bolts)
  await trigger()
  // Comes after the last press and must not be saved, though the save has yet to run: the answers
  // are taken at the press.
  await typeInto(TEXT, 'Malham')
  await pass(300)
  expect(onSave).toHaveBeenCalledOnce()
  // Chosen items are sorted by id, so the added item 1 stands before item 3.
  const found = [items[0], { id: 3, label: 'Corrosion' }]
  expect(savedResults()).toEqual([{ value: 'Ribblehead' }, { value: 2 }, found, { latitude: 54 }])
})

it('saves also when the form goes away right after the press', async () => {
  await show()
  await typeInto(TEXT, 'Malham')
  await trigger()
  // Taking the form away runs the waiting save at once.
  await clear()
  expect(savedResults()?.[0]).toEqual({ value: 'Malham' })
})

it('drops what was entered when editing ends, and when other questions come', async () => {
  await show()
  await typeInto(TEXT, 'Malham')
  await show({ isEditing: false })
  expect(find('.FormResponse').textContent).toContain('Scar Top')
  await show()
  expect((find(TEXT) as HTMLInputElement).value).toBe('Scar Top')
  await typeInto(TEXT, 'Malham')
  // A copy with the same questions is enough, because the form compares the array of fields by
  // identity.
  await show({ model: { fields: [...fields], responses } })
  expect((find(TEXT) as HTMLInputElement).value).toBe('Scar Top')
})

it('leaves a number alone while it is typed', async () => {
  await show()
  // A comma is read as a decimal point. Emptying the input saves 0 here, where a number was
  // stored.
  for (const [text, number] of [
    ['-5', -5],
    ['7.5', 7.5],
    ['53,4', 53.4],
    ['', 0],
  ] as const) {
    await typeInto(NUMBER, text)
    // The input must still hold "53,4" and not the 53.4 that was made of it.
    expect((find(NUMBER) as HTMLInputElement).value).toBe(text)
    await trigger(300)
    expect(savedResults()?.[1]).toEqual({ value: number })
  }
})

it('offers the choices that have a name, and finds one of many', async () => {
  // Item 0 has an empty label and must be left out, so Part 1 comes right after "(none)".
  const parts = Array.from({ length: 30 }, (_, id) => ({ id, label: id ? `Part ${id}` : '' }))
  await show({ model: { fields: [ask('part', 'list', { items: parts })] } })
  const offered = () => [...document.querySelectorAll('[role=option]')]
  const names = () => offered().map(({ textContent }) => textContent)
  await click('[role=combobox]')
  expect(names().slice(0, 2)).toEqual(['(none)', 'Part 1'])
  // The words stand in another order than in "Part 29", which matches all the same because each is
  // looked for by itself.
  await typeInto('[type=search]', '29 part')
  await pass(500)
  expect(names()).toEqual(['(none)', 'Part 29'])
  await click(offered()[1]?.firstElementChild as Element)
  await trigger(300)
  expect(savedResults()).toEqual([parts[29]])
})

it('shows a day as the one that was meant, also by somebody on the other side of the world', async () => {
  // 23:00 UTC on January 13 is noon on the 14th in Auckland, 13 hours ahead at that time of year.
  // Its UTC day would be the 13th.
  const noonInAuckland = Date.UTC(2027, 0, 13, 23)
  const answers = [{ id: 'day', type: 'date', result: { value: noonInAuckland } }] as AnswerEntry[]
  const model = { fields: [ask('day', 'date', { includeDate: true })], responses: answers }
  for (const isEditing of [false, true]) {
    await show({ model, isEditing })
    expect(find('.FormFieldResponse').textContent).toContain('01-14-2027')
  }
})

it('counts down on a scale that falls', async () => {
  await show({ model: { fields: [ask('left', 'scale', { startNumber: 100, endNumber: 0 })] } })
  // Without an answer the handle stands at the start, 100, and one press towards the end takes it
  // down to 90.
  await press('.noUi-handle', 'ArrowRight')
  expect(find('output').textContent).toBe('90')
})

it('reads an answer that was never given as none', async () => {
  await show({ isEditing: false, model: { fields } })
  const answers = [...document.querySelectorAll('.FormFieldResponse__answer')]
  expect(answers.map(({ textContent }) => textContent)).toEqual(['(none)', '(none)', '(none)'])

  await show({ model: { fields } })
  expect((find(NUMBER) as HTMLInputElement).value).toBe('')
  await typeInto(NUMBER, '5')
  await typeInto(NUMBER, '')
  await trigger(300)
  // Typing 5 and removing it leads back to no answer, so there is no change to save.
  expect(onSave).not.toHaveBeenCalled()
  // Zero is an answer and differs from none, so this one is saved.
  await typeInto(NUMBER, '0')
  await trigger(300)
  expect(savedResults()?.[1]).toEqual({ value: 0 })
})

it('goes on with what was entered before the page was left', async () => {
  const onDraftChange = vi.fn()
  await show({ onDraftChange })
  await typeInto(TEXT, 'Malham')
  // Ends editing and drops what was entered. Drafts are reported only while editing, so the last
  // one still holds Malham.
  await show({ isEditing: false })
  const [draft] = onDraftChange.mock.lastCall ?? []
  await show({ draft, onDraftChange })
  expect((find(TEXT) as HTMLInputElement).value).toBe('Malham')
  await typeInto(TEXT, 'Scar Top')
  // The stored text was typed again, so nothing is left to keep.
  expect(onDraftChange).toHaveBeenLastCalledWith({})
})
