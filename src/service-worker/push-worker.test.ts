/*
 * Runs showPush and answerClick against small fakes of the browser's objects. Each test is a table
 * of inputs and results, and its fakes write into a list made anew for each case. Comparing the
 * whole list also catches a second notification or window.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { answerClick } from './answer-click'
import { showPush, VIDEO_ANSWER, VIDEO_REJECT } from './show-push'

const APP = 'https://app.example/'
/**
 * The space and the slash are there to show up in the address if the ids are not encoded.
 */
const call = { type: 'video-chat-invite', channelId: 'c 1', sessionId: 's/1' }

// Vitest would run a function returned from here as a cleanup, and a spy is a function; void
// prevents that.
beforeEach(() => void vi.spyOn(console, 'log').mockImplementation(() => {}))

it.each([
  [undefined, ['Orlin Projects', 'You have an update!', 'push', undefined, undefined]],
  ['no JSON', ['Orlin Projects', 'You have an update!', 'push', undefined, undefined]],
  ['null', ['Orlin Projects', 'You have an update!', 'push', undefined, undefined]],
  [
    JSON.stringify({ title: 'Roof', body: 'New task', tag: 't1', data: { type: 'chat' } }),
    ['Roof', 'New task', 't1', undefined, undefined],
  ],
  [
    JSON.stringify({ title: 'Ann calls', data: call }),
    ['Ann calls', 'You have an update!', 'push', ['Answer', 'Reject'], call],
  ],
])('shows the push %s', async (text, expected) => {
  const shown: unknown[] = []
  const registration = {
    async showNotification(title: string, options: Record<string, never>) {
      const { body, tag, data } = options
      const actions = options.actions as { title: string }[] | undefined
      shown.push([title, body, tag, actions?.map((action) => action.title), data])
    },
  }
  await showPush({ registration } as never, text)
  expect(shown).toEqual([expected])
})

// The names are the open windows, and only the one called 'focused' has the focus. It wins over
// 'first' although it comes second.
it.each([
  ['the notification of a call', '', call, [], '/#/video-chat/c%201/s%2F1'],
  ['its answer', VIDEO_ANSWER, call, [], '/#/video-chat/c%201/s%2F1'],
  ['an answer that leads nowhere', VIDEO_ANSWER, { ...call, sessionId: '' }, [], undefined],
  ['any other notification', '', undefined, ['first'], undefined],
  ['its rejection, with the app open twice', VIDEO_REJECT, call, ['first', 'focused'], 'focused'],
  ['its rejection, with the app behind', VIDEO_REJECT, call, ['first', 'second'], 'first'],
  ['its rejection, without the app', VIDEO_REJECT, call, [], APP],
])('after a click on %s shows the right window', async (_what, action, data, names, expected) => {
  const shown: string[] = []
  const clients = {
    matchAll: async () =>
      names.map((name) => ({ focused: name === 'focused', focus: async () => shown.push(name) })),
    openWindow: async (address: string) => shown.push(address),
  }
  const close = vi.fn()
  await answerClick({ clients } as never, { action, notification: { data, close } }, APP)
  // Undefined stands for no window at all. The 1 demands that every click closes its notification
  // exactly once, even one that leads nowhere.
  expect([shown, close.mock.calls.length]).toEqual([expected === undefined ? [] : [expected], 1])
})
