/*
 * Lets a press anywhere in an element open the chat of the indicator inside it. The indicator
 * registers its controller from its own link function, and the click handler looks it up at the
 * time of the press. One controller is held: the one registered last.
 */
import type angular from 'angular'
import type { CommentIndicatorController } from './comment-indicator'

export class CommentIndicatorContainerController {
  commentCtrl: CommentIndicatorController | null = null

  register(controller: CommentIndicatorController) {
    this.commentCtrl = controller
  }

  unregister() {
    this.commentCtrl = null
  }
}

/** An element that opens the chat of the `<comment-indicator>` in it wherever it is pressed. */
export const commentIndicatorContainer = (): angular.IDirective<
  angular.IScope,
  JQLite,
  angular.IAttributes,
  CommentIndicatorContainerController
> => ({
  restrict: 'A',
  controller: CommentIndicatorContainerController,
  require: 'commentIndicatorContainer',
  link(scope, element, _attributes, container) {
    element.on('click', (event) => {
      const commentCtrl = container?.commentCtrl
      // Without an indicator the click goes on untouched.
      if (!commentCtrl) return
      event.preventDefault()
      event.stopPropagation()
      scope.$apply(() => commentCtrl.showComments())
    })
    scope.$on('$destroy', () => container?.unregister())
  },
})
