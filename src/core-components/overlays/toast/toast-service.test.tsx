import { act } from 'react'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { find } from '~/core-components/test-components'
import { startLegacy } from '~/core-components/test-legacy'
import type { ToastId, ToastService } from '~/core-utilities/toast'
import { loadToastWidget } from '~/platform/toast-widget'
import { toastModule } from '.'

const warn = vi.fn()

let $toast: ToastService
// Fetching it takes longer than a test waits.
beforeAll(() => loadToastWidget())
const settle = () => act(() => new Promise((done) => setTimeout(done, 20)))
const shown = () =>
  [...document.querySelectorAll('.ToastMessage')].map((toast) => [
    toast.querySelector('.ToastMessage__title')?.textContent,
    toast.querySelector('.ToastMessage__message')?.textContent,
  ])

beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  $toast = startLegacy([toastModule], { $log: { warn } as never }).get('$toast')
})
afterEach(async () => {
  await act(async () => $toast.dismiss())
  document.body.replaceChildren()
  warn.mockClear()
})

it('shows what was told before it started, literally, a lone title as the message', async () => {
  const id = $toast.showMessageSync('{{7*7}} <b>x</b>', 'Ann', 'success')
  const lone = $toast.showMessageSync('', 'Saved', 'success')
  const taken = $toast.showMessageSync('Too late', null, 'info')
  $toast.dismiss(taken)
  expect([id, lone, taken].map($toast.isActive)).toEqual([true, true, false])
  await settle()
  expect(shown()).toEqual([
    ['Ann', '{{7*7}} <b>x</b>'],
    ['', 'Saved'],
  ])
  expect($toast.isActive(id)).toBe(true)
  await act(async () => $toast.dismiss(id))
  expect([id, lone].map($toast.isActive)).toEqual([false, true])
  await act(async () => $toast.dismiss())
  expect($toast.isActive(lone)).toBe(false)
})

it('puts a toast in the place of another, also before the widget is there', async () => {
  const show = (text: string, replaces?: ToastId) =>
    $toast.showMessageSync(text, null, 'success', { toastOptions: { replaces } })
  const first = show('1')
  const second = show('2', first)
  await settle()
  expect(shown().map(([, message]) => message)).toEqual(['2'])
  const element = find(`#${second}`)
  let third: ToastId = ''
  await act(async () => {
    third = show('3', second)
  })
  expect([first, second, third].map($toast.isActive)).toEqual([false, false, true])
  expect(shown().map(([, message]) => message)).toEqual(['3'])
  expect(find(`#${third}`)).toBe(element)
  await act(async () => {
    $toast.dismiss(third)
    third = show('4', third)
  })
  expect($toast.isActive(third)).toBe(true)
})

it.each(['remove', undefined, 'toString'])('shows the type %s as "info"', async (type) => {
  $toast.showMessageSync('Text', 'Title', type as never)
  await settle()
  expect(find('.Toastify__toast--info')).toBeTruthy()
  expect(warn).toHaveBeenCalledWith(`Provided invalid type "${type}". Using default "info"`)
})

it('fills a message with values and with texts of other keys', async () => {
  const messageParams = { rejectedValue: '<i>' }
  $toast.showI18nMessage({
    type: 'error',
    messageId: 'popup.confirm.input.invalid.message',
    messageParams,
    i18nMessageParams: { expectedValue: 'default.cancel.label' },
  })
  await settle()
  expect(shown()).toEqual([['', 'Invalid input "<i>". Enter "Cancel"']])
  expect(() => $toast.showI18nMessage('default.cancel.label' as never)).toThrow(
    '$toast.showI18nMessage expects an object',
  )
})

it('closes after its action, and tells of its close button before it closes', async () => {
  const handler = vi.fn()
  const first = $toast.showMessageSync('New version', null, 'info', {
    action: { label: 'Update', handler },
  })
  await settle()
  const update = find('.NotificationItem__actions button')
  await act(async () => update.click())
  await act(async () => update.click())
  expect(handler).toHaveBeenCalledExactlyOnceWith()
  expect($toast.isActive(first)).toBe(false)

  const seen: boolean[] = []
  const second = $toast.showMessageSync('Ann calls', null, 'info', {
    onCloseButton: () => seen.push($toast.isActive(second)),
  })
  await settle()
  const toast = find(`#${second}`)
  await act(async () => toast.querySelector<HTMLElement>('.ToastMessage')?.click())
  expect($toast.isActive(second)).toBe(true)
  await act(async () => toast.querySelector<HTMLElement>('.ToastContainer__close')?.click())
  expect(seen).toEqual([true, true])
  expect($toast.isActive(second)).toBe(false)
})
