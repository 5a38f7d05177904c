/*
 * Mounts the `<form-response>` directive on an invented form and works it as a page would, through
 * the api object that the directive binds and through events in the DOM. `answer` builds the page
 * and waits for its first question; the tests then switch modes, call `draw` to digest, and wait
 * with `until` for what renders later. `createResponse` is one mock shared by the whole run, so
 * the hook resets it before each test and a test that saves queues its own replies.
 */
import { EMPTY } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { pageComponentsModule } from '~/core-components/page-components'
import { startKit, startLegacy, until } from '~/core-components/test-legacy'
import type { AnswerEntry } from '~/forms/fields/answer'
import { generateOptions } from '~/forms/fields/field-options'
import { FIELD_TYPES, type FieldType } from '~/forms/fields/field-type'
import type { FieldOptions, FormField } from '~/forms/fields/form-field'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import { componentBridgeModule } from '~/platform/component-bridge'
import { formResponseModule } from '.'
import type { ResponseApi } from './response-api'

const createResponse = vi.fn()

/** A new record, which holds what is written into it. */
const create = (members: object) => ({
  form: null as string | null,
  ...members,
  $id: 'new',
  fields: null as AnswerEntry[] | null,
  // `ResponseEditor` neither refreshes nor reverts a record that is not persisted, so this stub
  // needs no database and no `getForm`.
  $isPersisted: () => false,
  $isDirty: () => true,
  $validate: () => true,
  $getOriginalValue: () => null,
  $revert() {
    this.form = null
  },
})

startKit()
/**
 * No drafts wait in this state, and `EMPTY` completes without emitting, so the store announces no
 * change during a test.
 */
const { get } = startLegacy([pageComponentsModule, componentBridgeModule, formResponseModule], {
  FormResponseDomain: { createResponse, $factory: { create } },
  $ngRedux: { getState: () => ({ forms: { [ANSWER_DRAFTS_NAME]: {} } }), state$: EMPTY },
} as never)

/**
 * Later spreads win: `options` replaces single defaults of the type, and `more` can add or replace
 * members of the question itself, as `legacy` does below.
 */
const ask = (id: string, type: FieldType, options: FieldOptions = {}, more = {}): FormField => ({
  id,
  title: `Question ${id}`,
  description: '',
  type,
  options: { ...generateOptions(type), ...options },
  ...more,
})

interface Page {
  element: HTMLElement
  api: ResponseApi
  draw(): void
}

/**
 * Resolves once the first question is drawn. `scope.api` is read only then, because the two-way
 * binding may have replaced the empty object by that time.
 */
async function answer(...fields: FormField[]): Promise<Page> {
  const form = {
    $id: 'form',
    title: 'Roof',
    currentVersion: 'v1',
    // Callbacks of `$q` run in a digest, so the `$digest` below is what delivers these fields. A
    // native promise would settle outside of it.
    getCurrentVersion: () => get('$q').resolve({ id: 'v1', fields }),
  }
  const scope = Object.assign(get('$rootScope').$new(true), { form, api: {} as ResponseApi })
  const element = document.body.appendChild(document.createElement('div'))
  element.innerHTML =
    '<form-response form="form" response-api="api" create-form-response="true"></form-response>'
  get('$compile')(element)(scope)
  scope.$digest()
  await until(() => expect(element.querySelector('.FieldAnswer, .FormField')).toBeTruthy())
  return { element, api: scope.api, draw: () => scope.$digest() }
}

const textOf = (element: Element) => element.textContent?.replace(/\s+/g, ' ').trim()

// The reset comes first, as it would also undo the silenced console. The returned function runs
// after each test and empties the body, so that no page is left for the next one.
beforeEach(() => {
  vi.resetAllMocks()
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  return () => document.body.replaceChildren()
})

it('asks every type of question, and shows each answer', async () => {
  const { element, api, draw } = await answer(...FIELD_TYPES.map((type) => ask(type, type)))
  const count = (selector: string) => element.querySelectorAll(selector).length
  await until(() => expect(count('form-field-response > *')).toBe(FIELD_TYPES.length))
  expect(textOf(element)).toContain('Question text_short (none)')
  expect(textOf(element)).toContain('Question duration 1 hours')
  const slider = () => element.querySelector('.Slider')
  expect(slider()?.hasAttribute('disabled')).toBe(true)
  // The mode is set outside of a digest, so `draw` has to follow before the bindings pass it on to
  // the questions.
  api.setMode('response-edit')
  draw()
  await until(() => expect(count('textarea')).toBe(1))
  expect([api.isEditMode(), count('date-picker'), count('time-picker')]).toEqual([true, 1, 0])
  expect(slider()?.hasAttribute('disabled')).toBe(false)
  expect(count('popover-select')).toBe(2)
})

it('reads times, choices and numbers as their questions want them', async () => {
  // The third choice has no label and is not offered: three items give the two checkboxes awaited
  // below.
  const items = ['Grid', 'Battery', ''].map((label, id) => ({ id, label }))
  const { element, api, draw } = await answer(
    ask('time', 'date', { includeDate: false, includeTime: true }),
    ask('choice', 'list', { selectMany: true, items }),
    ask('count', 'text_short', { isNumber: true }),
    ask('length', 'text_short', { isNumber: true }),
    ask('holds', 'duration', { defaultUnit: 'months' }),
  )
  expect(textOf(element)).toMatch(/Question time \d+:\d\d [AP]M/)
  api.setMode('response-edit')
  draw()
  await until(() => expect(element.querySelectorAll('[type=checkbox]')).toHaveLength(2))
  // Battery is ticked before Grid, yet the answer is expected to read "Grid, Battery": the order
  // is that of the items, not of the clicks. The spread makes an array, as a NodeList has no
  // `reverse`.
  for (const box of [...element.querySelectorAll<HTMLElement>('[type=checkbox]')].reverse())
    box.click()
  expect(element.querySelector('popover-select')?.textContent).toBe('Months')
  const [count, length] = element.querySelectorAll<HTMLInputElement>('[inputmode=decimal]')
  // Assigning a value fires no event, so the input event is sent by hand.
  const write = (input: HTMLInputElement | undefined, value: string) => {
    Object.assign(input ?? {}, { value })
    input?.dispatchEvent(new Event('input'))
  }
  // A 0 that was entered counts as an answer, and is expected to read as "0" in the view.
  write(count, '0')
  // Text that is not a number yet must stay as typed. The comma is taken as a decimal point, and
  // the last "-" replaces no number: on blur the field returns to -53.4, from "-53,4".
  for (const text of ['-', '-53,', '-53,4', '-']) {
    write(length, text)
    expect(length?.value).toBe(text)
  }
  length?.dispatchEvent(new Event('blur'))
  expect(length?.value).toBe('-53.4')
  api.setMode('response-view')
  draw()
  await until(() => expect(textOf(element)).toContain('Question choice Grid, Battery'))
  expect(textOf(element)).toContain('Question count 0 Question length -53.4')
})

it('asks for no more than is required, and goes on when the server has stored nothing', async () => {
  const { element, api } = await answer(
    ask('a', 'text_short', { isNumber: true }),
    ask('b', 'text_short', { required: true }, { legacy: true }),
  )
  // Only one of two is drawn. `b` is saved below without a result although it is required, so a
  // legacy question is neither asked nor demanded.
  expect(element.querySelectorAll('form-field-response')).toHaveLength(1)
  // A store that gives nothing back counts as a failure: `save` rejects and the answers stay
  // dirty, so the same editor can save again.
  createResponse.mockResolvedValueOnce(undefined)
  await expect(api.save()).rejects.toThrow('stored no response')
  expect(createResponse.mock.lastCall?.[0]).toMatchObject({ form: 'form', formVersion: 'v1' })
  expect(api.isDirty()).toBe(true)
  // A mismatch in here rejects the store and with it `save`, which fails the test.
  createResponse.mockImplementationOnce(async ({ fields }) => {
    expect(fields).toEqual([
      { id: 'a', type: 'text_short', result: { value: null } },
      { id: 'b', legacy: true },
    ])
    return { $id: 'stored', getFields: async () => null, $getOriginalValue: () => null }
  })
  await api.save()
  expect(api.isDirty()).toBe(false)
})
