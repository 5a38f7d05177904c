/*
 * Tests the state of the chat dialog in two ways: the reducer alone, folded over a row of actions,
 * and a store whose epics run against a mocked HTTP client. The first shows what is kept or
 * dropped when chats change or close; the second follows requests, repeats and list updates
 * through to the state.
 */
import { NEVER, of, throwError } from 'rxjs'
import { expect, it, vi } from 'vitest'
import type { ChatChannel } from '~/comments/chat-records'
import { provideApiToken } from '~/core-utilities/rest-access'
import { type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { ViewMode } from '~/state/view-mode'
import { userSubscriptionsList } from './channel-lists'
import { actions, channelModalEpics, chatModal, subscriptionRequest } from './channel-modal'

// No request leaves the test: answers are queued one by one and used up in the order of the calls.
vi.mock('~/platform/http-client')
vi.mock('~/domain/sync-notifiers', async (original) => ({
  ...(await original<object>()),
  // The other notifiers stay real; this one never emits, so no change from outside can cause a
  // request that the counts below do not expect.
  buildInstanceSyncNotifier: () => () => NEVER,
}))

const channel = (id: string): ChatChannel => ({ id, org: 'o1', name: `Chat of ${id}` })
/**
 * The made-up start action brings out the initial state, on which the given actions are then
 * applied in order.
 */
const reduce = (...given: ReduxAction[]) =>
  given.reduce(chatModal, chatModal(undefined, { type: 'start' } as ReduxAction))

/**
 * Mounts the reducer at chat.chatModal and answers the question for permissions at once, so that
 * allowVideoChat can be checked without waiting.
 */
const buildChatStore = () =>
  buildTestStore(
    (state: { chat: { chatModal: ReturnType<typeof chatModal> } } | undefined, action) => ({
      chat: { chatModal: chatModal(state?.chat.chatModal, action) },
    }),
    channelModalEpics,
    { applicationPermissionsService: { watchPermissions: () => of({ videoChat: true }) } },
  )

it('another chat takes the place of the open one, with nothing left of it', () => {
  const state = reduce(
    actions.showModal({ parentId: 't1', channel: channel('t1'), allowNav: true }),
    actions.getAppPermissionsSuccess({ permissions: { videoChat: true } }),
    actions.showModal({ target: { id: 't2', collection: 'tasks' } }),
  )
  // The second chat is given by its target, so it has no parentId until its channel is found.
  expect(state).toMatchObject({
    isShowingModal: true,
    parentId: null,
    channel: null,
    permissionsMode: ViewMode.LOADING,
    allowVideoChat: null,
  })
  expect(state.allowNav).toBeUndefined()
})

it('takes no late answer for the chat that was left', () => {
  const shown = [
    actions.showModal({ parentId: 't1', channel: channel('t1') }),
    actions.showModal({ parentId: 't2' }),
    actions.getChannelSuccess({ channel: channel('t1') }),
  ]
  // The answer for t1 comes while t2 is open and is dropped; the one for t2 is taken.
  expect(reduce(...shown).channel).toBeNull()
  expect(reduce(...shown, actions.getChannelSuccess({ channel: channel('t2') })).channel?.id).toBe(
    't2',
  )
  expect(reduce(...shown, actions.hideModal()).parentId).toBeNull()
})

it('a subscription on its way outlives its dialog, and is then over', () => {
  const { sendRequest, resetRequest } = subscriptionRequest.actions
  const sent = sendRequest({ parentId: 't1', subscribe: true })
  // Closing the dialog leaves the running request alone; resetRequest then brings it back to
  // PENDING, although the dialog is gone.
  expect(reduce(sent, actions.hideModal()).updateSubscription.status).toBe('IS_FETCHING')
  expect(reduce(sent, actions.hideModal(), resetRequest()).updateSubscription.status).toBe(
    'PENDING',
  )
})

it('opens by itself when the server answers again, and makes a chat only for a record without one', async () => {
  // Repeats wait for a timer, so the test moves the clock itself.
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  provideApiToken(() => 'token')
  const store = buildChatStore()
  const chat = () => store.getState().chat.chatModal
  const send = vi.mocked(sendHttpRequest)
  const fail = (status: number) => send.mockReturnValueOnce(throwError(() => ({ status })))
  // Status 0 ends in ENONET after one GET. A 503 is tried again within the second, and two in a
  // row end in EOTHER. In both cases the next ping starts over.
  fail(0)
  store.dispatch(actions.showModal({ target: { id: 't1', collection: 'tasks' } }))
  expect(chat()).toMatchObject({ parentId: null, mode: ViewMode.ENONET })
  fail(503)
  fail(503)
  store.dispatch(pingServerSuccess())
  vi.advanceTimersByTime(1000)
  expect(chat()).toMatchObject({ parentId: null, mode: ViewMode.EOTHER })
  fail(503)
  // A 404 says that the record has no chat, which is what leads to the POST; the failures before
  // it must not.
  fail(404)
  send.mockReturnValueOnce(of({ response: channel('t1') } as HttpResponse))
  store.dispatch(pingServerSuccess())
  vi.advanceTimersByTime(1000)
  expect(chat()).toMatchObject({ parentId: 't1', mode: ViewMode.SUCCESS, allowVideoChat: true })
  const methods = send.mock.calls.map(([{ method }]) => method)
  // One GET for status 0, two for the first pair of 503, two for 503 and 404, then the POST: six
  // calls.
  expect(methods).toEqual([...Array(5).fill('GET'), 'POST'])
  // With the chat open, a further ping sends nothing, so the count stays at six.
  store.dispatch(pingServerSuccess())
  expect(send).toHaveBeenCalledTimes(6)
  vi.useRealTimers()
})

it('learns of a call from the list that it was opened from', () => {
  const store = buildChatStore()
  const sync = (...channels: ChatChannel[]) => {
    const list = Object.fromEntries(channels.map((one) => [one.id, one]))
    const page = { list, hasMore: false, currentPage: 0, total: 2, isFiltered: false }
    store.dispatch(userSubscriptionsList.actions.syncListSuccess(page))
    return store.getState().chat.chatModal.channel
  }
  const open = channel('t1')
  store.dispatch(actions.showModal({ parentId: 't1', channel: open }))
  // A page without t1 must leave the very same object in place, hence toBe; a page that has t1
  // brings its new fields to the open chat.
  expect(sync(channel('t2'))).toBe(open)
  expect(sync({ ...open, sessionStarted: true })?.sessionStarted).toBe(true)
})
