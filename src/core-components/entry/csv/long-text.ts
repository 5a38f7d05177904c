import type angular from 'angular'

/** In characters. More than that takes the page too long to lay out. */
const LONGEST = 5000

const shorten = (text: string) =>
  text.length > LONGEST ? `${text.slice(0, text.lastIndexOf('\n', LONGEST))}\n…` : text

/**
 * `<textarea long-text ng-model="…">` shows the beginning of a long text, and all of it once somebody
 * goes in to change it.
 */
export const longText = (): angular.IDirective => ({
  restrict: 'A',
  require: 'ngModel',
  link(_scope, element, _attributes, controller) {
    const model = controller as angular.INgModelController
    const area = element[0] as HTMLTextAreaElement
    const show = (text: string) => {
      if (area.value === text) return
      const { scrollTop } = area
      area.value = text
      // Otherwise the page would follow the cursor to the end.
      area.setSelectionRange(0, 0)
      area.scrollTop = scrollTop
    }
    const getText = () => String(model.$viewValue ?? '')
    const isEntered = () => document.activeElement === area
    model.$render = () => show(isEntered() ? getText() : shorten(getText()))
    element.on('focus', () => show(getText()))
    element.on('blur', () => show(shorten(getText())))
  },
})
