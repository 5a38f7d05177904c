import { hasPage } from '~/app/navigation/has-page'
import { stateGo } from '~/app/navigation/router-actions'
import { commentsStates } from '~/app/navigation/state-names'
import type { ChatOpener } from '~/app/notifications/push'
import { injectable } from '~/platform/services'
import { actions } from './store/channel-modal'
import { getCurrentChatModalId } from './store/selectors'

/** Leads from a push to the chat or call that it tells of. */
export const buildChatOpener = injectable(
  ['$ngRedux'],
  (store): ChatOpener => ({
    getOpenChannelId: () => getCurrentChatModalId(store.getState()),
    showChannel: (parentId) => void store.dispatch(actions.showModal({ parentId, allowNav: true })),
    joinCall({ channelId, sessionId }) {
      const state = commentsStates.videoChat
      if (hasPage(state)) store.dispatch(stateGo(state, { channelId, sessionId }))
    },
  }),
)
