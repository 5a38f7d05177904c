/*
 * Checks when the chat input sends, keeps and gives back a text, by driving the component with
 * mocked handlers. Each test gets its mocks from open(), draws the input with show(), types and
 * presses keys, then reads what the mocks were called with. The waits of 1000 ms match the pause
 * after which the input keeps what was typed.
 */
import { expect, it, vi } from 'vitest'
import type { HeldText } from '~/comments/store/outbox'
import { find, openPage, pass, press, settle } from '~/core-components/test-components'
import { ChatMessageInput } from './chat-message-input'

const { draw } = openPage()

const text = () => find('textarea') as HTMLTextAreaElement
const type = (value: string) =>
  settle(() => {
    // React hears only of changes that it did not make itself.
    const { set } = Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value') ?? {}
    set?.call(text(), value)
    text().dispatchEvent(new Event('input', { bubbles: true }))
  })

const open = () => {
  const held = { requestId: 'r1', message: 'Is it level?', callouts: [] as object[] } as HeldText
  const on = {
    onHold: vi.fn((typed) => ({ ...held, requestId: 'new', ...typed })),
    onDrop: vi.fn(),
    onSubmit: vi.fn(),
  }
  // Without an argument no text is held, while show({}) holds the base text with no refusal.
  const show = (given?: Partial<HeldText>) =>
    draw(<ChatMessageInput {...on} held={given && { ...held, ...given }} />)
  // Drawing nothing unmounts the input, and its cleanup then makes a last attempt to keep the
  // text.
  return { ...on, show, leave: () => draw(null) }
}
const REFUSED = { refusal: 'failure.permission.message' }

it('gives a refused text back with the reason, and sends it under its id only as it was', async () => {
  const { show, onDrop, onSubmit } = open()
  await show(REFUSED)
  expect(text().value).toBe('Is it level?')
  expect(find('.ChatMessageInput__note').textContent).toBe(
    'Not sent: You do not have permission to do this',
  )
  await press('textarea', 'Enter')
  expect(onSubmit).toHaveBeenLastCalledWith('Is it level?', [], 'r1')
  expect([text().value, onDrop.mock.calls.length]).toEqual(['', 1])

  // A fresh id is needed here, because the input ignores a held text whose id, r1 so far, it has
  // just finished with.
  await show({ ...REFUSED, requestId: 'r2' })
  await type('Is it level now?')
  await press('textarea', 'Enter')
  expect(onSubmit).toHaveBeenLastCalledWith('Is it level now?', [], undefined)
})

it('neither sends nor keeps blanks alone', async () => {
  const { show, onHold, onSubmit } = open()
  await show()
  await type('  ')
  await press('textarea', 'Enter')
  await pass(1000)
  expect([onSubmit.mock.calls, onHold.mock.calls]).toEqual([[], []])
})

it('keeps what was typed while its writer thinks', async () => {
  const { show, onHold } = open()
  await show()
  await type('Is it')
  await pass(1000)
  // The input also passes requestId as undefined, which this matcher treats like a missing key.
  expect(onHold).toHaveBeenCalledExactlyOnceWith({ message: 'Is it', callouts: [] })
  await press('textarea', 'Enter')
  await pass(1000)
  expect(onHold).toHaveBeenCalledOnce()
})

it('keeps what was typed when its writer leaves, once for each text', async () => {
  const { show, leave, onHold, onDrop } = open()
  await show({})
  await leave()
  // The text still equals the one in hand, so there is nothing new to keep.
  expect(onHold).not.toHaveBeenCalled()
  await show({})
  await type('Is it')
  await leave()
  expect(onHold).toHaveBeenLastCalledWith({ message: 'Is it', callouts: [], requestId: 'r1' })
  await show(REFUSED)
  await type('It is')
  await leave()
  // A refused text that was changed is dropped and kept anew without its id, unlike the unrefused
  // one above, which stays r1.
  expect(onHold).toHaveBeenLastCalledWith({ message: 'It is', callouts: [], requestId: undefined })
  expect(onDrop).toHaveBeenCalledOnce()
})
