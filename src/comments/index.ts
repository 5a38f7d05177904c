/*
 * Builds the AngularJS module of the chat, with its route, services and entity classes, and joins
 * it with the store slice into one feature.
 */
import angular from 'angular'
import { runInjector } from '~/core-utilities/injector'
import { defineFeature } from '~/state/feature'
import { buildChatOpener } from './chat-opener'
import { chatServices } from './chat-services'
import { commentRecordsModule } from './domain'
import { routerConfig } from './route-table'
import { chatSlice } from './store'
import { unsentMessages } from './store/unsent-messages'
import { VideoSessionService } from './video/video-session-service'

const commentsModule = angular
  .module('app.comments', [commentRecordsModule, 'ui.router'])
  .config(routerConfig)
  .factory('chatOpener', buildChatOpener)
  .service('videoSessionService', VideoSessionService)
  .run(runInjector(chatServices)).name

/**
 * storedPaths and unsentWork stand after the spread, so they win over keys of the same name in
 * chatSlice.
 */
export const commentsFeature = defineFeature({
  module: commentsModule,
  ...chatSlice,
  storedPaths: [['chat', 'outbox']],
  unsentWork: [unsentMessages],
})
