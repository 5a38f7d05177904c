import type { ChatOpener } from '~/app/notifications/push'
import { injectable } from '~/platform/services'
import { actions } from './store/channel-modal'
import { getCurrentChatModalId } from './store/selectors'
import { videoSessionsActions } from './store/video-sessions'

/** Leads from a push to the chat or call that it tells of. */
export const buildChatOpener = injectable(
  ['$ngRedux'],
  (store): ChatOpener => ({
    getOpenChannelId: () => getCurrentChatModalId(store.getState()),
    showChannel: (parentId) => void store.dispatch(actions.showModal({ parentId, allowNav: true })),
    joinCall: (call) => void store.dispatch(videoSessionsActions.navToVideo(call)),
  }),
)
