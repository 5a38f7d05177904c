import type angular from 'angular'

interface KeyBinding {
  key: string
  /** Whether the key still does its usual work after the expression. */
  keepsDefault(result: unknown): boolean
}

const never = () => false
const unlessTrue = (result: unknown) => result !== true

const BINDINGS: Record<string, KeyBinding> = {
  ngEnter: { key: 'Enter', keepsDefault: never },
  ngUpArrow: { key: 'ArrowUp', keepsDefault: never },
  ngDownArrow: { key: 'ArrowDown', keepsDefault: never },
  // An expression that gives true has taken the whole line away.
  ngBackspace: { key: 'Backspace', keepsDefault: unlessTrue },
  ngDelete: { key: 'Delete', keepsDefault: unlessTrue },
}

/** `ng-enter="vm.addLine()"` and its like run an expression on one key. */
export const keyDirectives = Object.fromEntries(
  Object.entries(BINDINGS).map(([name, { key, keepsDefault }]) => [
    name,
    (): angular.IDirective => ({
      restrict: 'A',
      link(scope, element, attributes) {
        element.on('keydown', (given) => {
          const event = given as unknown as KeyboardEvent
          if (event.key !== key || event.isComposing) return
          scope.$apply(() => {
            if (!keepsDefault(scope.$eval(attributes[name]))) event.preventDefault()
          })
        })
      },
    }),
  ]),
)
