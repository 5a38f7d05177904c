/*
 * Answers clicks on an element with a warning toast for as long as the attribute's interpolated
 * text is "true".
 */
import type angular from 'angular'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { injectable } from '~/platform/services'

/** `<avatar avatar-upload="{{vm.isEditing}}">` would take another picture; for now it says that it can't. */
export const avatarUpload = injectable(
  ['$toast'],
  ($toast): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      const refuse = () =>
        scope.$apply(() =>
          $toast.showMessage(
            'Uploading avatars is temporarily disabled',
            null,
            TOAST_TYPES.warning,
          ),
        )
      attributes.$observe('avatarUpload', (isOn) => {
        // Removing the listener first keeps it from being added twice when the attribute changes
        // again.
        element.off('click', refuse)
        if (isOn === 'true') element.on('click', refuse)
      })
      // The element must not answer once its scope is gone.
      scope.$on('$destroy', () => element.off('click', refuse))
    },
  }),
)
