import { commentsStates } from '~/app/navigation/state-names'
import { withAuthSuccess } from '~/auth/guards'
import { hostComponent, ROOT_VIEW } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'

/** A call fills the whole window, and does not wait for the record of the member. */
export const routerConfig = registerScreens(() => import('./screens'), {
  name: commentsStates.videoChat,
  url: '/video-chat/:channelId/:sessionId',
  title: 'video.chat.title',
  views: {
    [ROOT_VIEW]: {
      template: hostComponent('VideoChatSession', { props: 'videoChat.props' }),
      controller: 'VideoChatController',
      controllerAs: 'videoChat',
      cache: false,
    },
  },
  resolve: { ready: withAuthSuccess() },
})
