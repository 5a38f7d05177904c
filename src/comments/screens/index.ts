import angular from 'angular'
import { UserChannelList } from '~/comments/components/user-channel-list'
import { commentElementsModule } from '~/comments/elements'
import { VideoChatSession } from '~/comments/video/video-chat-session'

/** The page takes all it shows from the store. */
class VideoChatController {
  readonly props = {}
}

/** Has nothing to do but to wait for the member. */
class UserConversationsController {}

export const screens = angular
  .module('app.comments.screens', [commentElementsModule])
  .value('VideoChatSession', VideoChatSession)
  .value('UserChannelList', UserChannelList)
  .controller('UserConversationsController', ['currentUser', UserConversationsController])
  .controller('VideoChatController', VideoChatController).name
