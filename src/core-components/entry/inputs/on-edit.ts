/*
 * Runs the `on-edit` expression when a click lands in the rightmost 40 pixels of the box. Linking
 * parses the expression once, then `enable` ties the hover class and the click listener together,
 * so that the box looks editable exactly while it reacts.
 */
import type angular from 'angular'
import { injectable } from '~/platform/services'
import './on-edit.css'

const EDIT_STRIP = 40

/** `on-edit="vm.edit($event)" can-edit="{{vm.canEdit}}"` marks a box that its right edge edits. */
export const onEdit = injectable(
  ['$parse'],
  ($parse): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      let edit: angular.ICompiledExpression
      try {
        edit = $parse(attributes.onEdit)
      } catch {
        console.warn(
          'onEdit failed to parse method to call. Expected function as attribute. ',
          element,
        )
        return
      }
      const onClick = (event: JQueryEventObject) => {
        const { offsetWidth } = element[0] as HTMLElement
        if (event.offsetX > offsetWidth - EDIT_STRIP)
          scope.$apply(() => edit(scope, { $event: event }))
      }
      const enable = (isEnabled: boolean) => {
        element.toggleClass('edit-on-hover', isEnabled)
        // Taking the listener off first keeps it single when `enable(true)` comes twice.
        element.off('click', onClick)
        if (isEnabled) element.on('click', onClick)
      }
      // The attribute arrives as interpolated text, so only the word "true" enables; without the
      // attribute the box is always editable.
      if ('canEdit' in attributes) attributes.$observe('canEdit', (text) => enable(text === 'true'))
      else enable(true)
    },
  }),
)
