import angular from 'angular'
import { VideoChatSession } from '~/comments/video/video-chat-session'

/** The page takes all it shows from the store. */
class VideoChatController {
  readonly props = {}
}

export const screens = angular
  .module('app.comments.screens', [])
  .value('VideoChatSession', VideoChatSession)
  .controller('VideoChatController', VideoChatController).name
