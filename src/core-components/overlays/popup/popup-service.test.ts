/*
 * Tests the popup service together with the kit's real alerts, so that each answer comes from a
 * tap or a key in the document. Toasts and the interval are replaced: the first to read the
 * messages, the second to let seconds pass on demand. After each test no popup and no countdown
 * may be left.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { kitBindingsModule } from '~/core-components/overlays/kit-bindings'
import { startKit, startLegacy, until } from '~/core-components/test-legacy'
import type { I18nToast } from '~/core-utilities/toast'

startKit()
const showI18nMessage = vi.fn<(toast: I18nToast) => Promise<string>>()

/** A second passes when the test says so. */
let pass: (() => void) | undefined
/**
 * Keeps the tick instead of timing it. It ignores the repeat count, so a test must call `pass`
 * only as often as the countdown has seconds.
 */
const $interval = Object.assign(
  (tick: () => void, delay: number) => {
    expect(delay).toBe(1000)
    pass = () => scope.$apply(tick)
  },
  {
    cancel() {
      pass = undefined
    },
  },
) as never

const { get, scope } = startLegacy([kitBindingsModule], {
  $toast: { showI18nMessage } as never,
  $interval,
})
const $popup = get('$popup')

const buttons = () => [...document.querySelectorAll<HTMLElement>('.alert-button')]
const labels = () => buttons().map(({ textContent }) => textContent)
const tap = (label: string) =>
  buttons()
    .find((button) => button.textContent === label)
    ?.click()
/**
 * Waits until both buttons are there and returns a spy, which stays uncalled while the question is
 * open.
 */
const open = async <Result>(promise: PromiseLike<Result>) => {
  const answered = vi.fn<(answer: Result) => void>()
  promise.then(answered)
  await until(() => expect(labels()).toHaveLength(2))
  return answered
}

afterEach(async () => {
  await until(() => expect(labels()).toEqual([]))
  // A popup that ends must cancel its interval, and only that clears `pass`.
  expect(pass).toBeUndefined()
})

// A duration of 0 counts like none: both start at 3.
it.each([{}, { duration: 0 }])('takes OK only after the countdown of %j', async (config) => {
  const answered = await open($popup.countdownConfirm({ title: 'Delete the file?', ...config }))
  for (const label of ['OK (3)', 'OK (2)', 'OK (1)']) {
    await until(() => expect(labels()).toEqual(['Cancel', label]))
    // Tapped too early, the button must neither answer nor close the popup.
    tap(label)
    pass?.()
  }
  await until(() => expect(labels()).toEqual(['Cancel', 'OK']))
  expect(answered).not.toHaveBeenCalled()
  tap('OK')
  expect(answered).toHaveBeenCalledWith(true)
})

it('ends the countdown with Cancel, which gives no value', async () => {
  const answered = await open($popup.countdownConfirm({ title: 'Delete the file?' }))
  pass?.()
  tap('Cancel')
  expect(answered).toHaveBeenCalledWith(undefined)
})

it('goes without an answer once none is needed any more', async () => {
  let save = () => {}
  const needsNoAnswer = new Promise<void>((resolve) => {
    save = resolve
  })
  // "Keep Editing" needs no `onTap`; a tap on it would close the popup with undefined.
  const buttons = [{ text: 'Keep Editing' }, { text: 'Discard', onTap: () => true }]
  const answered = await open($popup.show({ title: 'Discard it?', buttons, needsNoAnswer }))
  save()
  await until(() => expect(answered).toHaveBeenCalledWith(undefined))
})

it('asks for a word, and says what was wrong with another', async () => {
  const question = { body: 'Type <b>DELETE</b>', confirmText: 'DELETE' }
  const answered = await open($popup.textInputConfirm(question))
  const field = document.querySelector<HTMLInputElement>('.alert-input')
  if (!field) throw new Error('There is nowhere to type')
  await until(() => expect(document.activeElement).toBe(field))
  const type = (text: string) => {
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  // Neither matches: the first is empty, the second has the wrong case. The toast reports "delete"
  // without its trailing space.
  for (const wrong of ['', 'delete ']) {
    type(wrong)
    tap('OK')
  }
  expect(showI18nMessage.mock.calls.map(([toast]) => toast.messageParams)).toEqual([
    { rejectedValue: '', expectedValue: 'DELETE' },
    { rejectedValue: 'delete', expectedValue: 'DELETE' },
  ])
  expect(answered).not.toHaveBeenCalled()
  // Spaces around the right word are forgiven, and Enter does what a tap on OK does.
  type(' DELETE ')
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  expect(answered).toHaveBeenCalledWith(true)
})

// Only a real true presets the box: the string "true" leaves it clear. One toggle turns true into
// false and undefined into true.
it.each([
  [true, false, true],
  [true, true, false],
  ['true', false, false],
  [undefined, true, true],
])('with the option preset to %j and toggled (%j) answers %j', async (preset, toggle, option) => {
  const question = $popup.checkboxConfirm({
    body: 'Delete this field?',
    optionLabel: '{{7*7}} <b>x</b>',
    optionDefault: preset as boolean,
    okayLabel: 'default.delete.confirm.label',
    cancelLabel: 'default.no.label',
  })
  const answered = await open(question)
  const box = document.querySelector<HTMLElement>('.alert-checkbox')
  // The label appears as typed, neither evaluated nor read as markup.
  expect(box?.textContent).toBe('{{7*7}} <b>x</b>')
  if (toggle) box?.click()
  expect(labels()).toEqual(['No', 'Yes, Delete'])
  tap('Yes, Delete')
  expect(answered).toHaveBeenCalledWith({ confirm: true, option })
})
