import { expect, it } from 'vitest'
import type { ChatChannel } from '~/comments/chat-records'
import type { ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/view-mode'
import { actions, chatModal, subscriptionRequest } from './channel-modal'

const channel = (id: string): ChatChannel => ({ id, org: 'o1', name: `Chat of ${id}` })
const reduce = (...given: ReduxAction[]) =>
  given.reduce(chatModal, chatModal(undefined, { type: 'start' } as ReduxAction))

it('another chat takes the place of the open one, with nothing left of it', () => {
  const state = reduce(
    actions.showModal({ parentId: 't1', channel: channel('t1'), allowNav: true }),
    actions.getAppPermissionsSuccess({ permissions: { videoChat: true } }),
    actions.showModal({ target: { id: 't2', collection: 'tasks' } }),
  )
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
  expect(reduce(...shown).channel).toBeNull()
  expect(reduce(...shown, actions.getChannelSuccess({ channel: channel('t2') })).channel?.id).toBe(
    't2',
  )
  expect(reduce(...shown, actions.hideModal()).parentId).toBeNull()
})

it('a subscription on its way outlives its dialog, and is then over', () => {
  const { sendRequest, resetRequest } = subscriptionRequest.actions
  const sent = sendRequest({ parentId: 't1', subscribe: true })
  expect(reduce(sent, actions.hideModal()).updateSubscription.status).toBe('IS_FETCHING')
  expect(reduce(sent, actions.hideModal(), resetRequest()).updateSubscription.status).toBe(
    'PENDING',
  )
})
