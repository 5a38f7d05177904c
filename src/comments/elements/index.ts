import angular from 'angular'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { CommentIndicatorController, commentIndicator } from './comment-indicator'
import { commentIndicatorContainer } from './comment-indicator-container'
import './comment-indicator.css'

/** For the modules of all pages whose templates show the chat of a record. */
export const commentElementsModule = angular
  .module('app.comments.elements', [])
  .value('CommentIndicatorComponent', CommentIndicator)
  .controller('CommentIndicatorController', CommentIndicatorController)
  .directive('commentIndicator', commentIndicator)
  .directive('commentIndicatorContainer', commentIndicatorContainer).name
