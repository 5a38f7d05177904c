/*
 * Draws an icon or a file's picture into the element, and again when `p` changes.
 */
import angular from 'angular'
import { getIcon } from './file-icons'
import { icons, type SvgIconName } from './icons'

const draw = (name: string, isFile: boolean) => {
  const picture = isFile ? getIcon(name) : (icons[name as SvgIconName] ?? '')
  return `<svg viewBox="0 0 1024 1024" width="1em" height="1em" role="img"><title></title>${picture}</svg>`
}

/** `<svg-icon p="Home">` draws an icon of the app, `<svg-icon p="{{file.name}}" file="true">` a file's. */
const svgIcon = (): angular.IDirective => ({
  restrict: 'E',
  link(_scope, element, attributes) {
    let shown: string | undefined
    const render = (name = '') => {
      // `$observe` also reports the value that was drawn at first, which needs no second drawing.
      if (name === shown) return
      shown = name
      element.html(draw(name, Boolean(attributes.file)))
      // Set as text after the markup is in place, so that a name with tags in it stays a name.
      element.find('title').text(name)
    }
    render(attributes.p)
    attributes.$observe('p', render)
  },
})

export const svgIconModule = angular
  .module('app.components.svg-menu-icons', [])
  .directive('svgIcon', svgIcon).name
