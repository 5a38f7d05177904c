import type angular from 'angular'
import { injectable } from '~/platform/services'

const CONTROLS = 'a, button, input, select, textarea, label, [role="button"], [role="link"]'

/**
 * `on-press="vm.open(form)"` lets a row or card of a page template be pressed, by the keyboard too. It is
 * a link and no button, since it may hold buttons itself: what they do is not the row's.
 */
export const onPress = injectable(
  ['$parse'],
  ($parse): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      const run = $parse(attributes.onPress)
      const host = element[0] as HTMLElement
      host.setAttribute('role', 'link')
      host.tabIndex = 0
      const press = (event: Event) => {
        event.preventDefault()
        event.stopPropagation()
        scope.$apply(() => run(scope, { $event: event }))
      }
      host.addEventListener('click', (event) => {
        if ((event.target as Element).closest(CONTROLS) === host) press(event)
      })
      host.addEventListener('keydown', (event) => {
        if (event.key === 'Enter' && event.target === host) press(event)
      })
    },
  }),
)
