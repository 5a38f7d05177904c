/*
 * Draws the button for access in Angular templates and dispatches the action that opens the
 * dialog. The attribute is checked and parsed when the element is compiled, but its value is read
 * at the click.
 */
import type angular from 'angular'
import { injectable } from '~/platform/services'
import { showManageAccess } from './actions'

const NO_TARGET =
  'ManageAccessDirective Requires an expression that returns an access managed targetDomain'

/** `<manage-access target-domain="vm.project">` is the icon that opens the dialog. */
export const manageAccess = injectable(
  ['$parse', '$ngRedux', '$q'],
  ($parse, $ngRedux, $q): angular.IDirective => ({
    restrict: 'E',
    template: `
      <button type="button" class="button button-icon button-clear"
        title="{{::('icon.manageAccess.title' | translate)}}">
        <svg-icon p="Personnel"></svg-icon>
      </button>`,
    compile(_element, { targetDomain }) {
      // A missing attribute is a mistake in the template, so it fails here, before there is a
      // button to click.
      if (!targetDomain) throw new Error(NO_TARGET)
      const getTarget = $parse(targetDomain)
      return (scope, element) => {
        element.on('click', () => {
          // The click comes from the DOM, outside Angular's digest; `$apply` runs the handler and
          // then a digest.
          scope.$apply(() => {
            // Evaluated at each click, so a record that was loaded or exchanged after drawing is
            // the one used.
            const target = getTarget(scope)
            // The expression may still give nothing, for example while the record is loading. Then
            // nothing is dispatched.
            if (!target) return $q.reject(new Error(NO_TARGET))
            $ngRedux.dispatch(showManageAccess({ target }))
          })
        })
      }
    },
  }),
)
