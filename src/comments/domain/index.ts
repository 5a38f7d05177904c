import angular from 'angular'
import { CommentDomainProvider } from './comment'
import { ConversationDomainProvider } from './conversation'

/** The entity classes alone: tests get them without pages. */
export const commentRecordsModule = angular
  .module('app.comments.records', [])
  .provider('ConversationDomain', ConversationDomainProvider)
  .provider('CommentDomain', CommentDomainProvider).name
